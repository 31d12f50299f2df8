/*
 * Event that carries the loaded part to the listeners of a load.
 */
#pragma once

#include "away3d/library/assets/IAsset.h"
#include "openfl/events/Event.h"

namespace away3d::events {

// A part of a model has been loaded.
class Asset3DEvent : public openfl::events::Event {
 public:
  static inline const String ASSET_COMPLETE = "assetComplete";
  Ref<library::assets::IAsset> asset;

  void construct(const String& type, const Ref<library::assets::IAsset>& asset = nullptr) {
    Event::construct(type);
    this->asset = asset;
  }
  // Passes the asset on, so that a copy of the event still leads to the loaded part.
  Ref<Event> clone() override { return make<Asset3DEvent>(type, asset); }
};

}  // namespace away3d::events

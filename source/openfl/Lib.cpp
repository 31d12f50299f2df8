/*
 * Forwards calls to the application and the system layer.
 */
#include "openfl/Lib.h"

#include "lime/app/Application.h"
#include "lime/system/System.h"
#include "openfl/net/URLRequest.h"

namespace openfl {

Ref<lime::app::Application> Lib::get_application() { return lime::app::Application::current; }

int Lib::getTimer() { return lime::system::System::getTimer(); }

void Lib::getURL(const Value& request, const String& target) {
  const Ref<net::URLRequest> object = request.to<Ref<net::URLRequest>>();
  // Anything that isn't a URLRequest is taken as the URL's text; without a target, "_blank" is
  // used.
  lime::system::System::openURL(object ? object->url : request.to<String>(), target ? target : "_blank");
}

}  // namespace openfl

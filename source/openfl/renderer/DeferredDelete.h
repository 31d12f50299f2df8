// Where textures, programs and the like go when they die. Script threads may drop the last reference to a picture,
// but only the thread with the context can delete it there: elsewhere the handles wait here until the
// renderer begins its next frame.
#pragma once

namespace openfl::renderer {

enum class GlObject { texture, framebuffer, program, buffer, array };

/// Deletes at once on the renderer's thread, later otherwise. 0 is nothing.
void deleteLater(GlObject kind, unsigned name);

/// For the renderer: deletes what has gathered, or only forgets it when its context is gone.
void runDeferredDeletes(bool forget = false);

}  // namespace openfl::renderer

// Deletes OpenGL objects. Only the thread with the graphics context can do that. If another thread drops the last
// reference to a texture, the texture's OpenGL name waits in a queue until the renderer begins its next frame.
#pragma once

namespace openfl::renderer {

enum class GlObject { texture, framebuffer, program, buffer, array };

// Deletes the object at once on the renderer's thread, and queues it on other threads. Ignores the name 0.
void deleteLater(GlObject kind, unsigned name);

// Called by the renderer: deletes all objects in the queue. If "forget" is true, only clears the queue, because the
// context of these objects no longer exists.
void runDeferredDeletes(bool forget = false);

}  // namespace openfl::renderer

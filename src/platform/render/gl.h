#pragma once

#include <GLES3/gl3.h>

#include "platform/render/gl_object.h"

class RenderTarget;

// What the owners of graphics objects share. Only .cpp files include this.
namespace Gl {

// Called by the window that owns the context.
void ContextCreated();
void ContextGone();
void DeleteWaiting();

// The names of the errors since the last call, empty when there were none.
std::string TakeErrors();

// Where the picture goes that is no render target's: the window's own surface, or a target that stands for it.
struct Screen {
    const RenderTarget* target = nullptr;
    int width = 0, height = 0;
    int samples = 0;  // a pixel; 0: edges aren't smoothed
};
extern Screen g_screen;

}  // namespace Gl

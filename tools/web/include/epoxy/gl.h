#pragma once
#include <GLES3/gl3.h>
// A browser's WebGL 2 is OpenGL ES 3.0.
inline int epoxy_gl_version() { return 30; }

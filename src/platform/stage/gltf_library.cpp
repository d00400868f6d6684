// The library's own code is compiled here and nowhere else.
#define TINYGLTF_IMPLEMENTATION
#include <fstream>

#include "platform/stage/gltf_library.h"

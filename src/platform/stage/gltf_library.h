#pragma once

// Pictures go through our own decoder, and files are never opened: a model brings everything inside its bytes.
#define TINYGLTF_NO_STB_IMAGE
#define TINYGLTF_NO_STB_IMAGE_WRITE
#define TINYGLTF_NO_FS
#define TINYGLTF_NO_EXTERNAL_IMAGE
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Weverything"
#include <tiny_gltf.h>
#pragma clang diagnostic pop

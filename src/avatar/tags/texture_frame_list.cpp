/*
 * Makes the component's frame times and pictures known to reflection.
 */
#include "avatar/tags/texture_frame_list.h"

#include "platform/render/texture.h"

REFLECT(TextureFrameList, Component, FIELDS(Frames, Textures))

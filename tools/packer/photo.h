#pragma once
#include "figures/figure.h"
#include "figures/gltf_writer.h"
#include "platform/render/image.h"

// Takes pictures of models without any graphics card, so that an icon shows the very thing that it stands for, and
// looks alike on every machine.
struct Photo {
    int width = 128, height = 128;
    float yaw = 25, pitch = 15;  // from where one looks, in degrees
    std::optional<glm::vec3> eye,
        target;  // a place to look from, with perspective; otherwise the whole thing is fitted in
    float fieldOfView = 50;
    int fine = 3;  // points of each pixel's side

    Image Take(const GltfWriter& model) const;
};

// A white rim and a soft shadow around what a picture shows, as all icons have them.
Image Sticker(const Image& picture, float rim = 3);

// Puts a dressed figure into a scene, as it is at a moment of a clip.
void AddDancer(GltfWriter& scene, const GltfWriter& figure, const FigureStyle& style, const std::string& clip,
               float moment, glm::vec3 place, float yaw);
// The same with what moves each bone's points.
void AddDancer(GltfWriter& scene, const GltfWriter& figure, const std::vector<glm::mat4>& moves, glm::vec3 place,
               float yaw);
// What sets one on the floor. To be added after the floor and before the dancers.
void AddShadow(GltfWriter& scene, glm::vec3 place);

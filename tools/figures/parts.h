#pragma once

#include "figures/figure.h"
#include "figures/gltf_writer.h"

// The surfaces of each part of a figure. Their materials are added to the file.
namespace PartShapes {

using Surfaces = std::vector<GltfWriter::Surface>;

Surfaces Head(const FigureStyle& style, GltfWriter& file);
Surfaces Hair(const FigureStyle& style, GltfWriter& file);
Surfaces Top(const FigureStyle& style, GltfWriter& file);
Surfaces Legs(const FigureStyle& style, GltfWriter& file);
Surfaces Shoes(const FigureStyle& style, GltfWriter& file);

// One without points is left out, with its material.
void Add(Surfaces& all, GltfWriter& file, GltfWriter::Surface surface, const GltfWriter::Material& material);

}  // namespace PartShapes

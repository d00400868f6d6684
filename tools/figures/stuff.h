#pragma once

#include "figures/figure.h"
#include "figures/gltf_writer.h"

// What the parts of a figure are made of.
namespace Stuff {

GltfWriter::Material Cloth(const std::string& name, const Color& color, FigureStyle::Cloth pattern = {});
GltfWriter::Material Hair(const Color& color);
GltfWriter::Material Skin(const FigureStyle& style);  // named so that the client gives it the body type's own
GltfWriter::Material Face(const FigureStyle& style);

}  // namespace Stuff

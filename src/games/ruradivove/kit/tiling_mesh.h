#pragma once
#include "platform/scene/component.h"

class Geometry;
class MeshRenderer;

// Plays a sheet of pictures on a mesh, by moving its texture from tile to tile.
class TilingMesh : public Component {
    COMPONENT(TilingMesh)
public:
    void OnStart() override;
    void OnAnimate();
    Routine iTilingMesh();

private:
    void ShowTile(int tile);

    Ref<MeshRenderer> TileMesh;
    int tileX = 1, tileY = 1;
    int maxTileCount = 10;
    float frame = 10;  // tiles a second
    bool loop = false;

    std::shared_ptr<Geometry> m_shape;  // its own
    std::vector<glm::vec2> defUV;       // on the first tile
    Routine m_animation;
};

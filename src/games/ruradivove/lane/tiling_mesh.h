#pragma once
#include "platform/scene/component.h"

class Material;
class Renderer;

// Shows one tile of a picture after another on a mesh, row by row from the top.
class TilingMesh : public Component {
    COMPONENT(TilingMesh)
public:
    void OnStart() override;
    void OnAnimate();
    Routine iTilingMesh();

private:
    void Show(int tile);

    Ref<Renderer> TileMesh;
    int tileX = 1, tileY = 1;
    int maxTileCount = 10;
    float frame = 10;  // tiles a second
    bool loop = false;
    Routine m_animation;
};

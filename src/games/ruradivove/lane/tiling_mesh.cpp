#include "games/ruradivove/lane/tiling_mesh.h"

#include "platform/stage/renderer.h"

REFLECT(TilingMesh, Component, FIELDS(TileMesh, tileX, tileY, maxTileCount, frame, loop), METHODS(OnAnimate))

// Past the last tile is where a picture leaves room for nothing.
void TilingMesh::OnStart() {
    if (!m_animation.IsRunning()) Show(maxTileCount);
}

// The mesh is shared with whatever else has its shape, so the picture moves instead of the mesh's corners.
void TilingMesh::Show(int tile) {
    glm::vec2 size(1.f / float(tileX), 1.f / float(tileY));
    int column = tile % tileX, row = tile / tileX;
    TileMesh->OwnMaterial()->Set("_MainTex_ST",
                                 glm::vec4(size, size * glm::vec2(float(column), float(tileY - 1 - row))));
}

void TilingMesh::OnAnimate() {
    m_animation.Stop();
    m_animation = iTilingMesh();
}

Routine TilingMesh::iTilingMesh() {
    do {
        for (int tile = 0; tile < maxTileCount; ++tile) {
            Show(tile);
            co_await Seconds(1 / frame);
        }
    } while (loop);
}

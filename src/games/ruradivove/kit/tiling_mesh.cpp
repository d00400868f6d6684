/*
 * Plays an animation by rewriting the texture coordinates of a private copy of the mesh. OnStart
 * makes the copy and shrinks its coordinates to the first tile; ShowTile then shifts them, so
 * OnStart has to run before OnAnimate.
 */
#include "games/ruradivove/kit/tiling_mesh.h"

#include "platform/stage/mesh_renderer.h"

REFLECT(TilingMesh, Component, FIELDS(TileMesh, tileX, tileY, maxTileCount, frame, loop), METHODS(OnAnimate))

void TilingMesh::OnStart() {
    const Geometry& shape = *TileMesh->Shape();
    m_shape = std::make_shared<Geometry>(shape.Name());
    m_shape->SetPositions(shape.Positions());
    m_shape->SetNormals(shape.Normals());
    m_shape->SetColors(shape.Colors());
    m_shape->SetTriangles(shape.Triangles(), shape.Parts());
    m_shape->SetChangedOften(true);
    // Tiles count from the top row down. With four rows, y from 0 to 1 becomes 0.75 to 1.
    for (glm::vec2 uv : shape.Uvs()) defUV.push_back({uv.x / float(tileX), (uv.y + float(tileY - 1)) / float(tileY)});
    TileMesh->SetShape(m_shape);
    ShowTile(maxTileCount);  // nothing, where the sheet has room after the last one
}

void TilingMesh::ShowTile(int tile) {
    // On a 4x4 sheet, tile 5 moves by (0.25, -0.25).
    glm::vec2 moved{float(tile % tileX) / float(tileX), -float(tile / tileX) / float(tileY)};
    std::vector<glm::vec2> uvs = defUV;
    for (glm::vec2& uv : uvs) uv += moved;
    m_shape->SetUvs(std::move(uvs));
}

void TilingMesh::OnAnimate() {
    // Two routines at once would both write the coordinates.
    m_animation.Stop();
    m_animation = iTilingMesh();
}

Routine TilingMesh::iTilingMesh() {
    for (int tile = 0; tile < maxTileCount; tile = loop ? (tile + 1) % maxTileCount : tile + 1) {
        ShowTile(tile);
        co_await Seconds(1 / frame);
    }
}

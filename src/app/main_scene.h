#pragma once

// The engine scene "Main", in which the whole game takes place.
namespace MainScene {

void Define();
void Build();

}  // namespace MainScene

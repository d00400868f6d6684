/*
 * Builds the parts of game places as meshes on named nodes of the GltfWriter passed in. AddGame
 * picks the builders by the place's name; they gather shapes in Solids and turn these into
 * surfaces. Scenery that stays still is merged into few meshes, while a part that has to move is
 * modelled around the origin of its own node, so that turning or shifting the node is enough.
 * Empty nodes mark spots where something can be put. Node names, their numbering and their parents
 * belong together and should change only along with the games.
 */
#include "packer/dice.h"
#include "packer/palette.h"
#include "packer/places.h"
#include "packer/solid.h"

// What games need in their places: boards and machinery with nodes that they find by name.

using namespace Palette;
using namespace PlaceColors;
using Vec = Solid::Vec;

// A row of bars, from x = 0 to the width.
static Solid BarsOf(float width, float height, float space = 0.16f) {
    Solid bars;
    // The last bar stays inside the width: 1.22 gets eight of them, at 0.04, 0.20 and so on up to
    // 1.16.
    for (float x = 0.04f; x < width; x += space) bars.Tube({x, 0.05f, 0}, {x, height, 0}, 0.022f, METAL, 8);
    for (float y : {0.08f, height / 2, height - 0.04f}) bars.Box({width / 2, y, 0}, {width, 0.07f, 0.06f}, METAL);
    return bars;
}

// Six cells around a square, whose doors open towards it, and the cell that only the player in it sees, from within.
static void AddPrison(GltfWriter& model) {
    // Side walls are 0.24 thick, so a CELL of 1.5 leaves 1.26 between them, and a DOOR of 1.22
    // keeps 0.02 free on each side.
    constexpr float CELL = 1.5f, DOOR = 1.22f, HEIGHT = 2.5f, FRONT = 1.05f, DEPTH = 1.5f;
    // In the order of the door numbers: from the middle outwards, negative x first.
    constexpr float CELLS[] = {-2.1f, 2.1f, -3.6f, 3.6f, -5.1f, 5.1f};
    const Color wall = Mix(STONE, NIGHT, 0.35f), dark = Mix(STONE, NIGHT, 0.6f);
    Solid cells;
    for (float x : CELLS) {
        cells.Box({x, HEIGHT / 2, FRONT + DEPTH}, {CELL, HEIGHT, 0.1f}, dark);
        cells.Box({x, HEIGHT + 0.2f, FRONT + DEPTH / 2}, {CELL, 0.4f, DEPTH + 0.1f}, wall);
        for (float side : {-0.5f, 0.5f})
            cells.Box({x + side * CELL, HEIGHT / 2, FRONT + DEPTH / 2}, {0.24f, HEIGHT, DEPTH + 0.1f}, wall);
    }
    for (float x : {-1.5f, 1.5f})
        cells.Tube({x, 0, 0.9f}, {x, 1.95f, 0.9f}, 0.05f, WOOD)
            .Tube({x, 1.9f, 0.9f}, {x, 2.15f, 0.9f}, 0.08f, 0.15f, INK);
    cells.AddTo(model, "cells");

    // The node sits on the hinge and the mesh is relative to it, so turning the node about y
    // swings the door.
    auto hang = [&](int number, Vec hinge, const Solid& door) {
        int node = model.AddNode(fmt::format("M_S_Prison_door{}", number), -1, hinge);
        model.AddMesh(node, {door.SurfaceIn(model, "door")});
    };
    // BarsOf starts at x = 0, so the shift by -DOOR makes the bars end at the hinge. Door 1 hangs
    // at -2.1 + 0.61 = -1.49 and reaches to -2.71.
    Solid leftward;
    leftward.Add(BarsOf(DOOR, HEIGHT - 0.05f), {-DOOR, 0, 0});
    for (int slot = 0; slot < 6; ++slot) hang(slot + 1, {CELLS[slot] + DOOR / 2, 0, FRONT}, leftward);

    constexpr float OWN_FRONT = -5.4f, GATE = 1.5f, HALF = 3.6f, OWN_HEIGHT = 3.2f, OWN_SPACE = 0.3f;
    // Two fixed rows leave a gap for the gate: one runs from -3.6 to 0.1, the other from 0.1 + 1.5
    // = 1.6 to 3.6. Door 0 hangs at 0.1 and, unlike the others, extends towards positive x.
    Solid own;
    own.Add(BarsOf(HALF + 0.1f, OWN_HEIGHT, OWN_SPACE), {-HALF, 0, OWN_FRONT});
    own.Add(BarsOf(HALF - GATE - 0.1f, OWN_HEIGHT, OWN_SPACE), {GATE + 0.1f, 0, OWN_FRONT});
    for (float side : {-HALF, HALF}) own.Box({side, OWN_HEIGHT / 2, OWN_FRONT - 2}, {0.3f, OWN_HEIGHT, 4.2f}, wall);
    int node = model.AddNode("OwnCell", -1, Vec(0));
    model.AddMesh(node, {own.SurfaceIn(model, "own_cell")});
    hang(0, {0.1f, 0, OWN_FRONT}, BarsOf(GATE, OWN_HEIGHT - 0.1f, OWN_SPACE));
}

// A heap of coins in steps, which are shown one after the other.
static void AddPile(GltfWriter& model, int parent, int steps) {
    Dice dice("pile");
    for (int step = 0; step < steps; ++step) {
        Solid coins;
        // A step holds only its own coins, not those of the steps before. The first has 14 within
        // 0.25, all at a height of 0.05; the sixth has 39 within 0.85 and up to 0.70.
        for (int i = 0; i < 14 + 5 * step; ++i) {
            float turn = dice.Between(0, 6.28f), far = dice.Between(0, 0.25f + 0.12f * float(step));
            Vec at(far * std::sin(turn), 0.05f + dice.Between(0, 0.13f) * float(step), far * std::cos(turn));
            Vec axis(dice.Between(-0.006f, 0.006f), 0.014f, dice.Between(-0.006f, 0.006f));
            coins.Tube(at - axis, at + axis, 0.1f, i % 3 ? GOLD : Color::Hex(0xFFE28AFF), 12);
        }
        model.AddMesh(model.AddNode(fmt::format("Level{}", step + 1), parent, Vec(0)),
                      {coins.SurfaceIn(model, "gold")});
    }
}

// Thirty tiles to and fro, what lies between them, and where those wait who are out of money.
static void AddDiceBoard(GltfWriter& model) {
    constexpr int ACROSS = 6, ROWS = 5, SLOTS = 6;
    constexpr float SPACE = 1.55f, SIZE = 1.42f;
    const Color colors[] = {Color::Hex(0xF7D9E6FF), Color::Hex(0xD9ECFAFF), Color::Hex(0xFBEFC8FF),
                            Color::Hex(0xD8F2DFFF)};
    int tiles = model.AddNode("tiles", -1, Vec(0));
    for (int i = 0; i < ACROSS * ROWS; ++i) {
        // Odd rows run backwards, so that consecutive tiles are neighbours: i = 5 is row 0, column
        // 5, and i = 6 is row 1, column 6 - 1 - 0 = 5.
        int row = i / ACROSS, column = row % 2 ? ACROSS - 1 - i % ACROSS : i % ACROSS;
        // 2.5 and 2 centre six columns and five rows on the origin, so they have to change with
        // ACROSS and ROWS.
        Vec at((float(column) - 2.5f) * SPACE, 0, (float(row) - 2) * SPACE);
        bool isGoal = i == ACROSS * ROWS - 1;
        Solid tile;
        tile.Box({0, 0.03f, 0}, {SIZE, 0.06f, SIZE}, isGoal ? GOLD : colors[size_t(i + row) % 4]);
        if (isGoal) tile.Slab({0, 0.07f, 0}, Outlines::Star(0.55f, 0.25f, 5), 0.02f, WHITE, {90, 0, 0});
        model.AddMesh(model.AddNode(fmt::format("Tile{}", i + 1), tiles, at), {tile.SurfaceIn(model, "tile")});
    }

    // Ladder and snake start at the origin and are one unit long in z, so scaling z by a distance
    // makes them span it.
    Solid ladder, snake, flag, ring, stools;
    for (float x : {-0.2f, 0.2f}) ladder.Tube({x, 0, 0}, {x, 0, 1}, 0.05f, WOOD, 8);
    for (float z = 0.06f; z < 1; z += 0.11f) ladder.Box({0, 0, z}, {0.4f, 0.05f, 0.025f}, PLANK);
    const Color skin = Color::Hex(0x5FB37AFF), stripe = Color::Hex(0xF2C14EFF);
    // 12.6 is about 4 pi, which gives two full waves and brings both ends back to x = 0.
    auto bend = [](float z) { return Vec(0.24f * std::sin(z * 12.6f), 0.03f, z); };
    for (int i = 0; i < 24; ++i)
        snake.Tube(bend(float(i) / 24), bend(float(i + 1) / 24), 0.09f, i % 4 ? skin : stripe, 8);
    // Thin in z, because stretching the snake stretches its head too: at 3.4 times, 0.05 becomes
    // 0.17, the same as in x.
    snake.Ball({0, 0.08f, 0}, {0.17f, 0.12f, 0.05f}, skin);
    for (float x : {-0.08f, 0.08f}) snake.Ball({x, 0.19f, 0}, {0.05f, 0.05f, 0.015f}, WHITE);
    flag.Tube({0.5f, 0, 0.5f}, {0.5f, 1.5f, 0.5f}, 0.03f, WHITE).Box({0.25f, 1.3f, 0.5f}, {0.5f, 0.35f, 0.03f}, RED);
    ring.Glow().Ring({0, 0.08f, 0}, 0.68f, 0.04f, GOLD);
    // Writing out the first pair gives the list its type, which bare braces could not. StartFlag
    // is a glowing ring on the ground, not a flag.
    for (auto [name, body] :
         {std::pair{"Ladder", &ladder}, {"Snake", &snake}, {"EndFlag", &flag}, {"StartFlag", &ring}})
        model.AddMesh(model.AddNode(name, -1, Vec(0)), {body->SurfaceIn(model, name)});

    int slots = model.AddNode("OutSlots", -1, Vec(0));
    for (int i = 0; i < SLOTS; ++i) {
        Vec at(-3.9f + 1.05f * float(i), 0, 4.9f);
        stools.Tube(at, at + Vec(0, 0.05f, 0), 0.42f, Color::Hex(0x6E6A80FF), 20);
        // The stools are all one mesh; these empty nodes mark their tops.
        model.AddNode(fmt::format("Out{}", i + 1), slots, at + Vec(0, 0.05f, 0));
    }
    stools.AddTo(model, "stools");
    AddPile(model, model.AddNode("Pile", -1, {3.9f, 0, 4.8f}), 6);
}

// A mat with the stones of the yut game. They are numbered as the game counts them.
static void AddYutBoard(GltfWriter& model) {
    constexpr float HALF = 4, THIRD = HALF / 3;
    const Color mat = Color::Hex(0xF3E3BFFF), line = Color::Hex(0x8A5A3BFF);
    auto along = [](Vec from, Vec to, int step, int steps) {
        return from + (to - from) * (float(step) / float(steps));
    };
    const Vec right(HALF, 0, -HALF), top(HALF, 0, HALF), left(-HALF, 0, HALF), bottom(-HALF, 0, -HALF);
    const Vec corners[] = {right, top, left, bottom, right};
    std::map<int, Vec> stones;
    // A side takes five numbers and ends on a corner, so 5, 10, 15 and 20 are corners. For i = 7,
    // 6 / 5 = 1 picks the side from top to left, and 6 % 5 + 1 = 2 steps of 5 give x = 4 - 3.2 =
    // 0.8.
    for (int i = 1; i <= 20; ++i) stones[i] = along(corners[(i - 1) / 5], corners[(i - 1) / 5 + 1], (i - 1) % 5 + 1, 5);
    // The diagonals share the centre, 25: 21 to 24 lead from top to bottom through it, 26 to 29
    // from left to right.
    stones[21] = {2 * THIRD, 0, 2 * THIRD}, stones[22] = {THIRD, 0, THIRD};
    stones[23] = {-THIRD, 0, -THIRD}, stones[24] = {-2 * THIRD, 0, -2 * THIRD};
    stones[25] = Vec(0), stones[26] = {-2 * THIRD, 0, 2 * THIRD}, stones[27] = {-THIRD, 0, THIRD};
    stones[28] = {THIRD, 0, -THIRD}, stones[29] = {2 * THIRD, 0, -2 * THIRD};
    stones[30] = {HALF + 0.8f, 0, -HALF + 0.9f};

    Solid board;
    board.Box({0, 0.02f, 0}, {2 * HALF + 1.9f, 0.04f, 2 * HALF + 1.9f}, mat);
    for (int i = 0; i < 4; ++i)
        board.Tube(corners[i] + Vec(0, 0.04f, 0), corners[i + 1] + Vec(0, 0.04f, 0), 0.05f, line, 6);
    board.Tube(top + Vec(0, 0.04f, 0), bottom + Vec(0, 0.04f, 0), 0.05f, line, 6);
    board.Tube(left + Vec(0, 0.04f, 0), right + Vec(0, 0.04f, 0), 0.05f, line, 6);
    int root = model.AddNode("Stones", -1, Vec(0));
    for (const auto& [number, at] : stones) {
        // Corners and centre are the multiples of 5. So is 30, but it lies outside the square and
        // stays small.
        bool isLarge = number % 5 == 0 && number != 30;
        Color color = number == 20 ? RED : number == 30 ? GOLD : isLarge ? VIOLET : WHITE;
        board.Tube(at + Vec(0, 0.03f, 0), at + Vec(0, 0.07f, 0), isLarge ? 0.62f : 0.42f, color, 28)
            .Tube(at + Vec(0, 0.07f, 0), at + Vec(0, 0.08f, 0), isLarge ? 0.5f : 0.32f, mat, 28);
        model.AddNode(std::to_string(number), root, at + Vec(0, 0.08f, 0));
    }
    int homes = model.AddNode("Homes", -1, Vec(0));
    for (int home = 0; home < 3; ++home) {
        Vec at(-3.2f + 3.2f * float(home), 0, HALF + 1.55f);
        board.Box(at + Vec(0, 0.03f, 0), {2.9f, 0.06f, 1}, Color::Hex(0x7D6A8CFF));
        int node = model.AddNode(fmt::format("Home{}", home + 1), homes, at);
        // Spot names repeat in each home, so a spot has to be looked up below its Home node, and
        // its position is relative to that.
        for (int spot = 0; spot < 3; ++spot)
            model.AddNode(fmt::format("Spot{}", spot + 1), node, {-0.9f + 0.9f * float(spot), 0.06f, 0});
    }
    board.AddTo(model, "board");
    for (auto [name, color] : {std::pair{"Red", RED}, {"Blue", WATER}, {"Green", LEAF}}) {
        Solid disc;
        disc.Glow().Tube({0, 0, 0}, {0, 0.03f, 0}, 0.66f, color, 28);
        model.AddMesh(model.AddNode(name, -1, Vec(0)), {disc.SurfaceIn(model, name)});
    }
    Solid rim;
    // Exceeds a home by 0.15 on each side, 3.2 against 2.9 and 1.3 against 1, so it shows as a
    // frame around the one it is moved to.
    rim.Glow().Box({0, -0.03f, 0}, {3.2f, 0.04f, 1.3f}, GOLD);
    model.AddMesh(model.AddNode("Turn", -1, Vec(0)), {rim.SurfaceIn(model, "turn")});
}

// One floor of the tower, with an elevator for O and one for X. It is as high as the game moves, and its wall reaches a
// little further, since there are never more than two of it.
static void AddTowerFloor(GltfWriter& model) {
    constexpr float HEIGHT = 3.16f, SLAB = 0.2f, WALL = 1.6f, HALF = 0.62f, DOOR = 2.15f, SIDE = 1.6f, EDGE = 7,
                    DEPTH = 1.9f;
    const Color wall = Mix(VIOLET, WHITE, 0.62f), trim = Mix(VIOLET, NIGHT, 0.25f), inside = Color::Hex(0xFFF1CFFF);
    Solid floor;
    floor.Box({0, HEIGHT / 2, WALL + DEPTH + 0.1f}, {2 * EDGE, HEIGHT + 1, 0.1f}, trim);
    floor.Box({0, -SLAB / 2, WALL - 2.6f}, {2 * EDGE, SLAB, 5.2f}, TILE)
        .Box({0, -SLAB / 2, WALL - 5.2f}, {2 * EDGE, SLAB + 0.04f, 0.06f}, GOLD);
    // Fills the front wall from `bottom` up to HEIGHT. The five calls below share their edges and
    // leave two doorways, from 0.98 to 2.22 on either side of the middle and 2.15 high.
    auto fill = [&](float from, float to, float bottom) {
        floor.Box({(from + to) / 2, (bottom + HEIGHT) / 2, WALL + 0.06f}, {to - from, HEIGHT - bottom, 0.12f}, wall);
    };
    fill(-EDGE, -SIDE - HALF, 0);
    fill(-SIDE - HALF, -SIDE + HALF, DOOR);
    fill(-SIDE + HALF, SIDE - HALF, 0);
    fill(SIDE - HALF, SIDE + HALF, DOOR);
    fill(SIDE + HALF, EDGE, 0);
    floor.Box({0, 0.1f, WALL - 0.02f}, {2 * (SIDE - HALF), 0.2f, 0.06f}, trim);
    for (float side : {-1.f, 1.f}) {
        float x = side * SIDE, outer = side * (SIDE + HALF + EDGE) / 2;
        floor.Box({outer, 0.1f, WALL - 0.02f}, {EDGE - SIDE - HALF, 0.2f, 0.06f}, trim);
        for (float edge : {-HALF, HALF}) {
            floor.Box({x + edge, DOOR / 2, WALL - 0.03f}, {0.12f, DOOR + 0.1f, 0.16f}, GOLD);
            // The cabin is half as wide again as its doorway: walls 0.93 from its middle match the
            // 3 * HALF = 1.86 of floor, ceiling and back.
            floor.Box({x + edge * 1.5f, DOOR / 2, WALL + DEPTH / 2}, {0.06f, DOOR + 0.2f, DEPTH}, inside);
        }
        floor.Box({x, DOOR + 0.03f, WALL - 0.03f}, {2 * HALF + 0.12f, 0.12f, 0.16f}, GOLD);
        floor.Box({x, -0.03f, WALL + DEPTH / 2}, {3 * HALF, 0.06f, DEPTH}, CARPET)
            .Box({x, DOOR + 0.1f, WALL + DEPTH / 2}, {3 * HALF, 0.06f, DEPTH}, WHITE);
        floor.Box({x, DOOR / 2, WALL + DEPTH}, {3 * HALF, DOOR + 0.2f, 0.06f}, inside);
        // Ends at HEIGHT - SLAB, the underside of the slab one floor up.
        floor.Tube({side * 3.6f, 0, WALL - 0.3f}, {side * 3.6f, HEIGHT - SLAB, WALL - 0.3f}, 0.22f, WHITE);
    }
    const Vec o{-SIDE, DOOR + 0.42f, WALL - 0.06f}, x{SIDE, DOOR + 0.42f, WALL - 0.06f};
    floor.Glow()
        .Ring(o, 0.2f, 0.06f, WATER, {90, 0, 0})
        .Box(x, {0.54f, 0.12f, 0.1f}, RED, {0, 0, 45})
        .Box(x, {0.54f, 0.12f, 0.1f}, RED, {0, 0, -45});
    floor.Glow(false);
    int node = model.AddNode("Floor", -1, Vec(0));
    model.AddMesh(node, {floor.SurfaceIn(model, "floor")});
    for (const char* name : {"DoorLeft", "DoorRight"}) {
        Solid door;
        door.Box({0, DOOR / 2, 0}, {2 * HALF, DOOR, 0.05f}, METAL)
            .Box({0, DOOR / 2, -0.03f}, {0.03f, DOOR, 0.02f}, INK);
        for (float half : {-HALF / 2, HALF / 2})
            door.Box({half, DOOR / 2, -0.03f}, {HALF * 0.7f, DOOR * 0.86f, 0.02f}, Mix(METAL, WHITE, 0.3f));
        // The string_view compares text, where two plain pointers would compare addresses. The
        // hook stays in the doorway, so Panel is closed at zero and opens by moving away from it.
        // Both panels have the same name and differ by their parent.
        int hook = model.AddNode(name, node, {name == std::string_view("DoorLeft") ? -SIDE : SIDE, 0, WALL + 0.15f});
        model.AddMesh(model.AddNode("Panel", hook, Vec(0)), {door.SurfaceIn(model, "door")});
    }
    Solid sky;
    sky.Sky(80, VIOLET, Color::Hex(0x16163AFF)).AddTo(model, "sky");
}

// Three steps, the highest in the middle.
static void AddPodium(GltfWriter& model) {
    constexpr struct {
        float x, height;
        Color metal;
    } STEPS[] = {{0, 0.6f, GOLD}, {-1.15f, 0.4f, SILVER}, {1.15f, 0.25f, Color::Hex(0xC98A5BFF)}};
    Solid podium;
    // The cap's 0.06 is taken off the body, so the top is exactly at `height`: for 0.6 the body
    // ends at 0.54 and the cap at 0.60.
    for (const auto& [x, height, metal] : STEPS)
        podium.Box({x, height / 2 - 0.03f, 0}, {1.1f, height - 0.06f, 1.1f}, Mix(WHITE, WATER, 0.25f))
            .Box({x, height - 0.03f, 0}, {1.15f, 0.06f, 1.15f}, metal)
            .Slab({x, height / 2, -0.57f}, Outlines::Star(0.09f, 0.04f, 5), 0.04f, metal);
    model.AddMesh(model.AddNode("Awards", -1, Vec(0)), {podium.SurfaceIn(model, "podium")});
}

// In front of the water stand six plates, each with a siren behind it. A plate tips on its front edge.
static void AddPool(GltfWriter& model, bool isWinter) {
    constexpr float EDGE = -0.78f, FAR_EDGE = -5, HALF_WIDTH = 4.3f, PLATE = 0.95f;
    constexpr float SLOTS[] = {-3, -1.8f, -0.6f, 0.6f, 1.8f, 3};
    const Color rim = isWinter ? ICE : WHITE, water = isWinter ? Mix(NIGHT, WATER, 0.45f) : WATER;
    Solid pool;
    pool.Glow().Box({0, -0.03f, (EDGE + FAR_EDGE) / 2}, {2 * HALF_WIDTH, 0.1f, EDGE - FAR_EDGE}, water);
    Dice dice(isWinter ? "floes" : "waves");
    for (int i = 0; i < 14; ++i) {
        // The water's top is at 0.02, so these lie just above it. Their middles stay beyond -0.78
        // - 1.6 = -2.38, which keeps them away from the plates.
        Vec at{dice.Between(-3.9f, 3.9f), 0.022f, dice.Between(FAR_EDGE + 0.4f, EDGE - 1.6f)};
        if (isWinter)
            pool.Tube(at, at + Vec(0, 0.03f, 0), dice.Between(0.15f, 0.4f), SNOW, 6);
        else
            pool.Box(at, {dice.Between(0.3f, 0.8f), 0.01f, 0.05f}, Mix(water, WHITE, 0.5f));
    }
    // Glow holds for the shapes added after it, so it is switched off before the rim and the
    // poles.
    pool.Glow(false);
    for (float side : {-1.f, 1.f})
        pool.Box({side * (HALF_WIDTH + 0.1f), 0.02f, (EDGE + FAR_EDGE) / 2}, {0.25f, 0.12f, EDGE - FAR_EDGE + 0.4f},
                 rim);
    pool.Box({0, 0.02f, FAR_EDGE - 0.1f}, {2 * HALF_WIDTH, 0.12f, 0.25f}, rim);
    for (float x : SLOTS)
        pool.Tube({x, 0, 0.75f}, {x, 2.3f, 0.75f}, 0.035f, METAL)
            .Tube({x, 2.28f, 0.75f}, {x, 2.34f, 0.75f}, 0.13f, INK);
    pool.AddTo(model, "pool");

    Solid plate, lamp, beams;
    // Starts at z = 0, so that the node's origin is the edge it tips on. The white box is 0.005
    // higher and 0.1 smaller on each side, which leaves a coloured border.
    plate.Box({0, -0.02f, PLATE / 2}, {PLATE, 0.07f, PLATE}, isWinter ? WATER : RED)
        .Box({0, -0.015f, PLATE / 2}, {PLATE - 0.2f, 0.07f, PLATE - 0.2f}, WHITE);
    lamp.Glow().Ball({0, 0.05f, 0}, {0.12f, 0.16f, 0.12f}, WHITE);
    for (int i = 0; i < 8; ++i) {
        Vec way{std::cos(float(i) * 0.785f), std::sin(float(i) * 0.785f), 0};
        beams.Glow().Tube(way * 0.2f, way * 0.32f, 0.012f, 0.028f, RED, 6);
    }
    for (int slot = 0; slot < 6; ++slot) {
        // Chairs and sirens count from 0, unlike cells and tiles. Lamp and Beams are separate
        // nodes, so that one can be changed without the other.
        int chair = model.AddNode(fmt::format("Chair{}", slot), -1, {SLOTS[slot], 0, EDGE});
        model.AddMesh(chair, {plate.SurfaceIn(model, "plate")});
        int siren = model.AddNode(fmt::format("Siren{}", slot), -1, {SLOTS[slot], 2.34f, 0.75f});
        model.AddMesh(model.AddNode("Lamp", siren, Vec(0)), {lamp.SurfaceIn(model, "lamp")});
        model.AddMesh(model.AddNode("Beams", siren, Vec(0)), {beams.SurfaceIn(model, "beams")});
    }
}

// Coins, heaped up and lying around.
static Solid Coins(Dice& dice, float radius, float height, int count) {
    Solid heap;
    heap.Ball({0, 0, 0}, {radius, height, radius * 0.8f}, Mix(GOLD, WOOD, 0.25f));
    for (int i = 0; i < count; ++i) {
        // The square root spreads the coins evenly over the area instead of crowding the middle.
        // Draws above 1 give distances up to 1.07, for coins beside the heap.
        float turn = dice.Between(0, 6.28f), far = std::sqrt(dice.Between(0, 1.15f));
        // Follows the surface of the ellipsoid: a draw of 0.75 gives sqrt(1 - 0.75) = 0.5, half
        // the height. Beyond the rim, max keeps the root from a negative number and the coin lands
        // on the floor.
        Vec at(radius * far * std::sin(turn), height * std::sqrt(std::max(1 - far * far, 0.f)) + 0.01f,
               0.8f * radius * far * std::cos(turn));
        // Coins lean further outwards the further out they lie. The fixed 0.6 upwards keeps the
        // vector from being zero, which cannot be normalized.
        Vec axis = glm::normalize(Vec(at.x * 0.6f + dice.Between(-0.2f, 0.2f), 0.6f, at.z * 0.6f)) * 0.012f;
        heap.Tube(at - axis, at + axis, 0.075f, i % 3 ? GOLD : Color::Hex(0xFFE28AFF), 12);
    }
    return heap;
}

// What the liars play for, as three heaps, and the treasure in which the winner stands.
static void AddPot(GltfWriter& model) {
    Dice dice("gold");
    // Braced lists are evaluated from left to right and all heaps draw from one Dice, so a new
    // order or count also changes the heaps that follow.
    auto put = [&](const char* name, std::initializer_list<std::pair<Vec, Solid>> heaps) {
        Solid gold;
        for (const auto& [place, heap] : heaps) gold.Add(heap, place);
        model.AddMesh(model.AddNode(name, -1, Vec(0)), {gold.SurfaceIn(model, "gold")});
    };
    put("Pile1", {{{0, 0, -1.6f}, Coins(dice, 0.55f, 0.3f, 90)}});
    put("Pile2",
        {{{-0.75f, 0, -1.3f}, Coins(dice, 0.5f, 0.36f, 80)}, {{0.75f, 0, -1.4f}, Coins(dice, 0.5f, 0.34f, 80)}});
    put("Pile3", {{{0, 0, -1}, Coins(dice, 0.8f, 0.6f, 160)}});
    // The heaps leave a strip free from about x = -0.3 to 0.3, between the low ones in front and
    // up to the high one behind, at about z = 4.3.
    put("Treasure", {{{-1.2f, 0, 4.6f}, Coins(dice, 0.9f, 0.8f, 170)},
                     {{1.25f, 0, 4.7f}, Coins(dice, 0.95f, 0.9f, 180)},
                     {{0, 0, 5.3f}, Coins(dice, 1.2f, 1.1f, 220)},
                     {{-0.7f, 0, 3.5f}, Coins(dice, 0.4f, 0.14f, 40)},
                     {{0.75f, 0, 3.4f}, Coins(dice, 0.35f, 0.12f, 40)}});
}

// The tests do not exclude each other, so a place can get a pool besides its own parts. A name
// that matches none leaves the model as it was.
void Places::AddGame(const std::string& name, GltfWriter& model) {
    if (name == "iq_tower") AddTowerFloor(model);
    if (name == "stage_figure") AddPodium(model);
    if (name == "stage_prison") AddPrison(model);
    if (name == "stage_liar") AddPot(model);
    if (name == "dice_board") AddDiceBoard(model);
    if (name == "yut_board") AddYutBoard(model);
    if (HasPool(name)) AddPool(model, name == "stage_wintersurvival");
}

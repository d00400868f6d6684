/*
 * Gives the touch tests a scene with one interface root, helpers that put touchable widgets into
 * it, and a component that records what it is told. A test builds its widgets, drives fingers and
 * frames through the bench, and then calls Take on a witness. Take empties the record, so an
 * expected string holds just the events since the check before it, in the order they came.
 */
#pragma once

#include <gtest/gtest.h>

#include "platform/ui/atlas.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"
#include "support/bench.h"

// Writes down what its object is told.
class TouchWitness : public Component {
    COMPONENT(TouchWitness)
public:
    void OnPress(bool isPressed) { Add(isPressed ? "press" : "release"); }
    void OnClick() { Add("click"); }
    void OnDoubleClick() { Add("double"); }
    void OnHover(bool isOver) { Add(isOver ? "over" : "out"); }
    void OnSelect(bool isSelected) { Add(isSelected ? "select" : "deselect"); }
    void OnDragStart() { Add("start"); }
    // Adds up the movement instead of noting each step, so a test can check where a drag led
    // however many moves it took. Take leaves this sum alone.
    void OnDrag(glm::vec2 delta) { way += delta; }
    void OnDragEnd() { Add("end"); }
    void OnDragOver(Ref<SceneObject> dragged) { Add("enter " + dragged->Name()); }
    void OnDragOut(Ref<SceneObject> dragged) { Add("leave " + dragged->Name()); }
    void OnDrop(Ref<SceneObject> dragged) { Add("drop " + dragged->Name()); }
    void OnScroll(float steps) { Add(fmt::format("scroll {}", steps)); }
    void OnKey(Key key) { Add("key " + EnumName(key)); }

    // The exchange leaves an empty string behind, and so Add puts no comma before the next event.
    std::string Take() { return std::exchange(heard, {}); }
    std::string heard;
    glm::vec2 way{0};

private:
    void Add(const std::string& what) { heard += (heard.empty() ? "" : ", ") + what; }
};

// A root of 1280 x 720 units on a screen of as many pixels: a place is (640, 360) plus what stands in the interface.
class TouchTest : public testing::Test {
protected:
    TouchTest() : root(Root::Create("UI Root", "LowerUI", 0).Object()) {}

    static glm::vec2 Place(float x, float y) { return {640 + x, 360 + y}; }
    SceneObject& Add(const std::string& name, glm::vec2 position, SceneObject* parent = nullptr) {
        SceneObject& object = Scene::Create(name, parent ? parent : &root);
        object.SetLayer(root.Layer());
        object.SetLocalPosition({position, 0});
        object.SetLocalScale(glm::vec3(1));
        return object;
    }
    // With a touch box that follows the widget's size.
    template <class T = Widget>
    T& AddWidget(const std::string& name, glm::vec2 position, glm::ivec2 size, int depth = 0,
                 SceneObject* parent = nullptr) {
        SceneObject& object = Add(name, position, parent);
        T& widget = object.Add<T>();
        widget.SetSize(size.x, size.y);
        widget.SetDepth(depth);
        UiTools::AddTouchBox(object);
        return widget;
    }
    TouchWitness& AddWitness(const std::string& name, glm::vec2 position, glm::ivec2 size, int depth = 0,
                             SceneObject* parent = nullptr) {
        return AddWidget(name, position, size, depth, parent).Object().Add<TouchWitness>();
    }

    // Members are built in the order they are declared, so the bench exists by the time the
    // constructor calls Root::Create for root.
    Bench bench;
    SceneObject& root;
};

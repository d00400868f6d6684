#pragma once
#include "app/scene_type.h"

// What each logical scene is made of.
struct SceneEntry {
    enum class Background { None, Login, Default };

    SCENE scene;
    const char* controller;                    // the class that builds it
    const char* object = nullptr;              // the controller's object, where it isn't called after the class
    Background background = Background::None;  // None: the scene fills the screen itself
    bool isPartyGame = false;                  // a quiz, board or party game, which doesn't count as dancing

    // Null for places that have no controller.
    static const SceneEntry* Find(SCENE scene);
    // Another controller for a test, until it names none.
    static void Use(SCENE scene, const char* controller);
};

/*
 * Moves the layers of a landscape sideways in two ways. BackgroundUIController works out each
 * place from the seconds it is given, so it can jump to a time and doesn't drift; its fever layers
 * move in step with the normal ones and differ in alpha. InfiniteScrollObject adds up frame times
 * instead, in a routine that runs until SetScroll stops it.
 */
#include "games/ruradivove/story/background_ui_controller.h"

#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(BackgroundUIController, Component, FIELDS(m_layers, m_feverLayers))
REFLECT(InfiniteScrollObject, Component,
        FIELDS(Layer5, Layer4, Layer3, Layer0, Layer2, Layer1, Layer5Speed, Layer4Speed, Layer3Speed, Layer2Speed,
               Layer1Speed, Layer0Speed))

// The pictures repeat across the screen.
void BackgroundUIController::OnCreate() {
    for (const auto* layers : {&m_layers, &m_feverLayers})
        for (const Ref<TextureWidget>& layer : *layers) layer->MainTexture()->SetWrap(Texture::Wrap::Repeat);
}

void BackgroundUIController::SetFeverLayer(float alpha) {
    for (const Ref<TextureWidget>& layer : m_feverLayers) layer->SetAlpha(std::clamp(alpha, 0.f, 1.f));
}

void BackgroundUIController::Scroll(float seconds, float baseTime) {
    constexpr float PACES[LAYERS] = {20, 18, 9, 7, 5, 1.7f};  // base times that a layer takes for a screen's width
    constexpr float SCREEN = 1280, TILE = 1024;
    for (const auto* layers : {&m_layers, &m_feverLayers})
        for (size_t i = 0; i < std::min(layers->size(), LAYERS); ++i) {
            SceneObject& layer = (*layers)[i]->Object();
            glm::vec3 place = layer.LocalPosition();
            // With base time 1 the first layer stands at -640 after 10 seconds; after 16 it would
            // reach -1024 and is back at 0. The picture repeats, which hides the jump.
            layer.SetLocalPosition({-std::fmod(seconds / (PACES[i] * baseTime) * SCREEN, TILE), place.y, place.z});
        }
}

// ---- The backdrop

void InfiniteScrollObject::SetScroll(bool onScroll, float speedRate) {
    // An old run must end first, or two routines would move the layers at once. Switching off
    // leaves them where they are.
    m_scrolling.Stop();
    if (onScroll) m_scrolling = Scroll(speedRate);
}

Routine InfiniteScrollObject::Scroll(float speedRate) {
    float rate = speedRate / 100;
    // Each start puts the texture layers back at offset 0, while Layer2 and Layer1 go on from
    // where they stand.
    for (float offset = 0;; offset += Time::Delta() * rate) {
        for (auto [layer, speed] : {std::pair(Layer5, Layer5Speed), std::pair(Layer4, Layer4Speed),
                                    std::pair(Layer3, Layer3Speed), std::pair(Layer0, Layer0Speed)})
            if (layer) layer->SetUvRect({offset * speed, 0, 1, 1});
        for (auto [layer, speed] : {std::pair(Layer2, Layer2Speed), std::pair(Layer1, Layer1Speed)}) {
            if (!layer) continue;
            auto width = float(layer->Width());
            glm::vec3 place = layer->Object().LocalPosition();
            place.x -= 2 * width * speed * rate * Time::Delta();
            // At a width of 1000 a layer at -1010 goes on at 990, so the overshoot isn't lost.
            if (place.x < -width) place.x += 2 * width;
            layer->Object().SetLocalPosition(place);
        }
        co_await NextFrame();
    }
}

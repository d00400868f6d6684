#include "games/party/suika/whale/animal_picture.h"

#include "platform/ui/sprite.h"

REFLECT(AnimalPicture, Component, FIELDS(m_body, m_eyes))

static constexpr int LAST_WITH_FACE = 3;

void AnimalPicture::ShowFace(int type, Face face) {
    if (type == 0) return;
    if (type <= LAST_WITH_FACE)
        m_body->SetSpriteName(fmt::format("whale_animal_{:02}_eye{:02}", type, int(face)));
    else
        m_eyes->SetSpriteName(fmt::format("whale_animal_eye{:02}", int(face)));
}

// All heads are drawn alike, so the eyes keep their place and their share of it.
void AnimalPicture::Show(int type) {
    constexpr float WIDTH = 0.5f, HEIGHT = 0.25f, PLACE = 0.02f;
    bool hasEyes = type > LAST_WITH_FACE;
    if (type == 0) m_body->SetSpriteName("whale_anchor");
    if (hasEyes) m_body->SetSpriteName(fmt::format("whale_animal_{:02}", type));
    ShowFace(type, RESTING);
    m_body->MakePixelPerfect();
    m_body->SetAlpha(1);
    m_eyes->SetAlpha(hasEyes ? 1 : 0);
    float size = float(m_body->Width());
    m_eyes->SetSize(int(size * WIDTH), int(size * HEIGHT));
    m_eyes->Object().SetLocalPosition({0, size * PLACE, 0});
}

void AnimalPicture::Hide() {
    m_body->SetAlpha(0);
    m_eyes->SetAlpha(0);
}

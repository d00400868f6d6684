#include "games/shooter/cat/spectrum_cat_bullet.h"

#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/spectrum_define.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_CatBullet, Component, FIELDS(s, b))

// A shot out of play is only unseen: its panel would be built anew for each one that is switched on or off.
void Spectrum_CatBullet::ChargeBullet(const std::string& spriteName) {
    ShowFrame(*s, spriteName);
    s->SetAlpha(1);
    SetScale(1);
    Object().SetLayer(Spectrum_Define::bulletLayer);
    b->SetEnabled(true);
    exitBullet = false;
}

void Spectrum_CatBullet::DischargeBullet() {
    Object().SetLayer(Spectrum_Define::lowerUILayer);
    b->SetEnabled(false);
    s->SetAlpha(0);
    SetPosition({0, -2000, 0});
    exitBullet = true;
}

void Spectrum_CatBullet::DisableLayerCheck() {
    s->DisableLayerCheck();
}

void Spectrum_CatBullet::OnTriggerEnter2D(Collider2D&) {
    if (!exitBullet) DischargeBullet();
}

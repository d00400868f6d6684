/*
 * Reports the cat's touch through one replaceable action, which receives the trigger itself, so
 * one handler can serve many triggers.
 */
#pragma once
#include "platform/physics/collider2d.h"
#include "platform/scene/callback.h"

// Tells when the cat touches it.
class Spectrum_Trigger : public Component, public ContactListener2D {
    COMPONENT(Spectrum_Trigger)
public:
    void SetAction(Callback<void(Spectrum_Trigger&)> action) { m_action = std::move(action); }
    void OnTriggerEnter2D(Collider2D& other) override;

private:
    Callback<void(Spectrum_Trigger&)> m_action;
};

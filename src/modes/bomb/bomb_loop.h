#pragma once
#include "modes/bomb/bomb_ceremonies.h"
#include "modes/bomb/hud/bomb_manager.h"

// What the loops of both styles do alike around a bomb.
template <class Loop>
class BombLoop : public Loop {
protected:
    Routine BeforePing() override { co_await BombManager::Find()->AskForBomb(this, this->m_Net); }

    // At the latest now: a pause may have swallowed the opening's end.
    void BeforeMusic() override {
        Loop::BeforeMusic();
        BombCeremonies::BeginPlay(this->m_CameraCtrl);
    }

    Routine Ceremony() override {
        BombManager::Find()->PauseDangerEffect(true);
        bool hasResult = co_await this->ResultComes();
        if (hasResult && BombCeremonies::IsFamMatch()) co_await BombCeremonies::Close(this->m_CameraCtrl);
    }
};

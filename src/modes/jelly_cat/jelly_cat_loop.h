#pragma once
#include "core/sound/sound_manager.h"
#include "modes/jelly_cat/hud/jelly_cat_manager.h"

// What the cats need to know of a song, whatever its style.
class JellyCatSong {
public:
    virtual ~JellyCatSong() = default;
    virtual float GetNextMissionTime() const = 0;  // seconds for the cats to run in; 0 after the last mission
};

// What the loops of both styles do alike around the cats.
template <class Loop>
class JellyCatLoop : public Loop, public JellyCatSong {
protected:
    Routine BeforePing() override {
        JellyCatManager::Find()->AskForTowers(this, this->m_Net);
        co_return;
    }

    // Until then the music plays on, also after a tower has fallen.
    Routine Ceremony() override {
        bool hasResult = co_await this->ResultComes();
        if (hasResult) co_await JellyCatManager::Find()->ShowWinner();
        SoundManager::Inst()->StopBGM();
    }
};

#pragma once
enum class GAMEMODE : int;

// What players achieve is also kept with the account that they have with the phone's maker, if they log in by it. What
// was accepted there isn't reported again from this device.
namespace Achievements {

void SuccessTutorial_Bubble();
void SuccessTutorial_Classic();
void PlayMode(GAMEMODE mode);  // a game was finished; only the basic modes count

}  // namespace Achievements

#pragma once

// The sound output and the listener.
namespace Audio {

// How many frames are mixed at once. Fewer are heard sooner, more survive a busy phone.
struct Configuration {
    int bufferSize = 256;
};
const Configuration& GetConfiguration();
// What plays goes on with the new configuration.
void Reset(const Configuration& configuration);

// 0 to 1, over everything that sounds.
void SetVolume(float volume);
float Volume();
void SetPaused(bool isPaused);
bool IsPaused();

enum class Output {
    Speaker,  // falls back to Clock without a sound device, so that the game goes on silently in real time
    Clock,    // nothing is heard; every frame moves the sounds on by the time that passed
    Manual,   // only Pull moves on: exact to the frame
};
// Without this the first sound opens the speaker, or follows the clock when a test owns that.
void Open(Output output);
void Close();
Output CurrentOutput();

// The next frames, left and right in turn.
std::vector<float> Pull(size_t frames);

}  // namespace Audio

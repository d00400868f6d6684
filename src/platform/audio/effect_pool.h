#pragma once

class AudioClip;
class Voice;

// Short effects that answer the player's touches: loaded ahead, started with the next period of sound, and never more
// at once than there are streams.
class EffectPool {
public:
    static constexpr int ENDLESS = -1;

    explicit EffectPool(int streamCount);
    ~EffectPool();  // stops and releases everything
    EffectPool(const EffectPool&) = delete;

    // A file that ships inside the program. Returns its id, or 0 when it can't be used; the log says why.
    int Load(const std::string& path);
    void Unload(int file);

    // Returns the stream's id, or 0 when nothing plays: the file isn't loaded, or every stream plays something more
    // important. An effect makes room by ending the least important one, the oldest of these first.
    int Play(int file, float volume, int priority = 1, int repeats = 0, float rate = 1);
    void Stop(int stream);  // any number is safe

private:
    struct Stream {
        int id = 0, file = 0, priority = 0;
        std::shared_ptr<Voice> voice;
    };
    size_t m_streamCount;
    std::map<int, std::shared_ptr<AudioClip>> m_files;
    std::vector<Stream> m_streams;  // oldest first
    int m_lastId = 0;
};

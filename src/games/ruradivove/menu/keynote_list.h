#pragma once
#include "core/widgets/custom_wrap.h"
#include "room/music_item.h"

enum class LevelSection : int;
enum class MusicBPMSection : int;

// The songs that a runner can choose from: sorted, cut down to the bands, then searched. The entry that stands for a
// random song keeps its place before them.
class KeynoteList : public CustomWrap {
    COMPONENT(KeynoteList)
public:
    using Song = std::shared_ptr<MusicInfo>;
    using Songs = std::vector<Song>;

    void SetSongs(Songs songs);        // the random entry first
    void Sorting(MusicSortType type);  // the same column a second time: the other way round
    void Sorting() { Sorting(m_SortingType); }
    void Search(const std::string& text);  // nothing: all that lie in the bands

    MusicBPMSection bpmSection{};
    LevelSection levelSection{};

    Song PickRandomMusicData();  // of those shown, and never the same twice in a row if it can be helped
    Song Find(int id) const;
    const Songs& Shown() const { return m_shown; }

    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

private:
    void Reorder();
    void Show(Songs songs);

    Songs m_songs, m_filtered, m_shown;
    MusicSortType m_SortingType = MusicSortType::LABEL;
    bool m_isDescending = true;
    int randomMusicIndex = 0;  // of the last one drawn
    Ref<Sprite> SortingArrow;
};

// One of its songs. The random entry has the bands from which a song is drawn.
class KeynoteDataContainer : public MusicItem {
    COMPONENT(KeynoteDataContainer)
public:
    void Setting(Song info, MusicFilter filter) override;
    void OnClick() override;  // chooses the song
    void ActiveBPMPanel();    // the random bar's two buttons
    void ActiveLevelPanel();

private:
    Ref<Sprite> randomBPMImage, randomLevelImage;
};

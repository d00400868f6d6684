#pragma once
#include "core/sound/music_records.h"
#include "core/widgets/download_mark.h"
#include "platform/scene/scene_object.h"

class Label;
class MoveLabel;
class Sprite;

#define MUSICFILTER_LIST(X) X(NONE, 0) X(SEARCH, 1) X(NEW, 2) X(HOT, 3) X(ALL, 4) X(SELECT, 5)
ENUM(MusicFilter, MUSICFILTER_LIST)
#define MUSICSORTTYPE_LIST(X) \
    X(NONE, -1) X(LABEL, 0) X(TITLE, 1) X(SINGER, 2) X(TIME, 3) X(BPM, 4) X(LEVEL, 5) X(SELECT, 6) X(RECORD, 7)
ENUM(MusicSortType, MUSICSORTTYPE_LIST)

// Whether a song has to be downloaded first.
class MusicItemDown : public DownloadMark {
    COMPONENT(MusicItemDown)
};

// A song in a list of songs. The parts of a row are found by their names.
class MusicItem : public Component {
    COMPONENT(MusicItem)
public:
    using Song = std::shared_ptr<MusicInfo>;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    void SetInfo(Song info, MusicFilter filter = MusicFilter::NONE) { Setting(std::move(info), filter); }
    virtual void Setting(Song info, MusicFilter filter);
    virtual void OnClick();
    void DownloadAsset(const ABInfo& info);
    const Song& Info() const { return m_Info; }

protected:
    bool IsMissing() const;  // a real song that isn't on this device
    void ShowDownload() const;
    void ShowFocus(bool hasFocus) const;
    void ShowNumbers(const std::string& time, const std::string& bpm) const;

    Song m_Info;
    MusicFilter m_currentFilter = MusicFilter::NONE;
    Ref<Sprite> m_Base, m_Label, m_Level, m_Record;
    Ref<MoveLabel> m_Title;
    Ref<Label> m_Singer, m_Time, m_BPM;
    Ref<MusicItemDown> m_DownIcon;
    Ref<SceneObject> m_Random;  // marks the entry that stands for a random song

private:
    void ShowSong();
};

// Stands on the object that a list moves around, with one song below it.
class MusicItemContainer : public Component {
    COMPONENT(MusicItemContainer)
public:
    void SetInfo(MusicItem::Song info, MusicFilter filter = MusicFilter::NONE);
    void SetOff() { Object().SetActive(false); }
};

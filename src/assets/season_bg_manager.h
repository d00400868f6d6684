#pragma once
#include "assets/address_records.h"
#include "platform/scene/shapes.h"

class Texture;

// The pictures behind the log-in screen and behind lobby and shop, which change with the season and on event days. They
// ship with the client. Fresher ones arrive only while the log-in screen is up already, so their pixels are kept in
// files and poured into the built-in pictures at the next start.
class SeasonBGManager {
public:
    // Once in a run: stores today's pictures and the season's colours for the next start.
    static void CheckAndSave_SeasonBG();
    // Groups of pictures that are still on their way.
    static int CheckCount() { return nCheckCount; }
    // After an update of the client, whose own pictures are the newest: they are shown once.
    static void VersionCahange(bool isChanged) { bVersionChanage = isChanged; }

    // The picture as it was stored last, which is then counted as used until it is unloaded, or the built-in one, which
    // is not. None when this build has no such picture.
    static std::shared_ptr<Texture> LoadLoginBackground();
    static std::shared_ptr<Texture> LoadDefaultBackground();
    static void UnloadLoginBackground();
    static void UnloadDefaultBackground();
    static void UnloadImage();
    static void Reset();  // as at the start of the program

    // For texts on the log-in screen, then for their shadows.
    static std::array<Color, 2> GetSeasonTextColor();

    // An index, drawn by weight; -1 when there are no weights.
    static int GetRandomLoadingTex(const std::vector<int>& weights);
    static int IndexAt(const std::vector<int>& weights, float place);  // 0 to 1

private:
    using AddressList = std::shared_ptr<std::vector<std::shared_ptr<ABInfo>>>;
    static void Store(const AddressList& group, const std::string& picture, const std::string& file);

    static inline bool bVersionChanage = false;
    static inline bool IsChecked = false;
    static inline int nCheckCount = 0;
};

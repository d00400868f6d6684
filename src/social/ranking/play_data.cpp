/*
 * Parses the text of a play record into a look and a series of score reports. ReadText splits it
 * at the slashes, RecordLook and RecordReport check the pieces, and both rely on RecordNumbers,
 * which accepts a field list whole or not at all.
 */
#include "social/ranking/play_data.h"

#include "core/rules/custom_function_looks.h"
#include "core/rules/game_mode.h"
#include "platform/device/culture.h"

// None unless all are numbers. A comma may end the last one.
static std::optional<std::vector<int64_t>> RecordNumbers(std::string_view text) {
    if (text.ends_with(',')) text.remove_suffix(1);
    std::vector<int64_t> numbers;
    for (const std::string& field : Text::Split(text, ',')) {
        std::optional<int64_t> number = Culture::ParseLong(field);
        // Numbers must also fit into 32 bits: 3000000000 can be parsed but is refused.
        if (!number || *number != int32_t(*number)) return std::nullopt;
        numbers.push_back(*number);
    }
    return numbers;
}

static std::optional<FigureChar> RecordLook(const std::string& text) {
    constexpr size_t FIXED_FIELDS = 8;  // the last of them counts the accessories
    auto numbers = RecordNumbers(text);
    if (!numbers || numbers->size() < FIXED_FIELDS) return std::nullopt;
    // The announced accessories must be there: a count of 2 needs at least 10 fields.
    if ((*numbers)[FIXED_FIELDS - 1] > int64_t(numbers->size() - FIXED_FIELDS)) return std::nullopt;
    return CustomFunction::GetFigure(fmt::format("{},", fmt::join(*numbers, ",")));
}

static std::optional<JudgePlayData> RecordReport(std::string_view text, bool hasFever) {
    auto numbers = RecordNumbers(text);
    // Classic has the fever before the combo: "1200,3,40,15" is fever 40 and combo 15. Without
    // fever, "1200,3,15" has the combo third.
    if (!numbers || numbers->size() < (hasFever ? 4u : 3u)) return std::nullopt;
    const std::vector<int64_t>& fields = *numbers;
    return JudgePlayData{.Score = uint32_t(fields[0]),
                         .Judge = MISSION_JUDGE(fields[1]),
                         .Combo = uint32_t(fields[hasFever ? 3 : 2]),
                         .Fever = hasFever ? int(fields[2]) : 0};
}

void PlayData::ReadText(std::string_view text) {
    if (text.ends_with('/')) text.remove_suffix(1);
    std::vector<std::string> pieces = Text::Split(text, '/');
    Costume = pieces.empty() ? std::nullopt : RecordLook(pieces[0]);
    PlayDataArray.clear();
    for (size_t i = 1; i < pieces.size(); ++i)
        if (auto report = RecordReport(pieces[i], Mode == GAMEMODE::INDIVIDUAL_CLASSIC))
            PlayDataArray.push_back(*report);
    // Needs UserUID and Mode to be set before. A refused report leaves the array shorter than the
    // number of pieces, which makes the whole record unavailable.
    IsAvailable = UserUID != 0 && Costume && pieces.size() > 1 && PlayDataArray.size() == pieces.size() - 1;
    if (!IsAvailable) TotalScore = 0;
}

// Of "2024-03-05 10:20:30".
std::string PlayData::ShortDate() const {
    std::string day = Time.substr(0, Time.find(' '));
    // Drops the century. A shorter text is caught first, because substr throws when it starts
    // beyond the end.
    return day.size() < 2 ? "" : Text::Replace(day.substr(2), "-", "/");
}

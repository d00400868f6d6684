/*
 * Reads poses and motions from a small text language and turns a motion into key poses over time.
 * MotionBook splits the text into named entries without looking into their lines, so mistakes
 * inside an entry come to light when Get asks for a motion that uses it. A MotionReader then reads
 * the lines into steps, which hold just the numbers that change, following references to other
 * poses and motions as it goes. Last, it plays the steps onto one running posture and stores a
 * full copy for each key. Problems are thrown as Error, and Get adds the motion's name.
 */
#include "figures/motion_book.h"

#include <sstream>

#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/device/text.h"
#include "platform/scene/entity.h"

namespace {

using Ease = FigureMotion::Ease;

// The numbers of a posture that a key sets; the others stay as they were.
using Changes = std::map<int, float>;

// A key as it is written: its beats count from the key before, not from the beginning, so steps
// can be repeated, cut and joined freely.
struct Step {
    float beats = 0;
    Changes changes;
    Ease ease = Ease::Smooth;
    bool isSliding = false;
};
using Steps = std::vector<Step>;

struct PartWord {
    const char* word;
    std::vector<int> parts;
    size_t count;
};
const PartWord PART_WORDS[] = {
    {"at", {Posture::AT}, 3},         {"turn", {Posture::TURN}, 3},    {"hips", {Posture::HIPS}, 3},
    {"pelvis", {Posture::PELVIS}, 3}, {"chest", {Posture::CHEST}, 3},  {"head", {Posture::HEAD}, 3},
    {"lhand", {Posture::L_HAND}, 4},  {"rhand", {Posture::R_HAND}, 4}, {"hands", {Posture::L_HAND, Posture::R_HAND}, 4},
    {"lfoot", {Posture::L_FOOT}, 5},  {"rfoot", {Posture::R_FOOT}, 5}, {"feet", {Posture::L_FOOT, Posture::R_FOOT}, 5},
};

const std::map<std::string, Ease> EASE_WORDS = {{"smooth", Ease::Smooth}, {"hit", Ease::Hit},   {"flow", Ease::Flow},
                                                {"even", Ease::Even},     {"rise", Ease::Rise}, {"fall", Ease::Fall}};

class Words {
public:
    explicit Words(const std::string& text) {
        std::istringstream stream(text);
        for (std::string word; stream >> word;) m_words.push_back(word);
    }
    bool IsEmpty() const { return m_words.empty(); }
    std::string Take() {
        if (IsEmpty()) throw Error("a word is missing");
        std::string word = std::move(m_words.front());
        m_words.pop_front();
        return word;
    }
    // Takes the next word if it is a number and otherwise leaves it for the next reader. This is
    // how a list of numbers ends without a sign of its own.
    std::optional<float> TakeNumber() {
        std::optional<float> number = IsEmpty() ? std::nullopt : Culture::ParseFloat(m_words.front());
        if (number) m_words.pop_front();
        return number;
    }

private:
    std::deque<std::string> m_words;
};

Changes Mirrored(const Changes& changes) {
    constexpr int OPPOSITE[] = {Posture::AT,         Posture::TURN,       Posture::TURN + 2,  Posture::HIPS,
                                Posture::PELVIS + 1, Posture::PELVIS + 2, Posture::CHEST + 1, Posture::CHEST + 2,
                                Posture::HEAD + 1,   Posture::HEAD + 2};
    // Numbers of hands and feet change sides but keep their values, as "hands" and "feet" give
    // both sides the same ones. The comparisons below need the posture's order: left hand, right
    // hand, left foot, right foot, with everything else before them.
    constexpr int HAND = Posture::R_HAND - Posture::L_HAND, FOOT = Posture::R_FOOT - Posture::L_FOOT;
    Changes mirrored;
    for (auto [number, value] : changes) {
        int other = number >= Posture::R_FOOT   ? number - FOOT
                    : number >= Posture::L_FOOT ? number + FOOT
                    : number >= Posture::R_HAND ? number - HAND
                    : number >= Posture::L_HAND ? number + HAND
                                                : number;
        mirrored[other] = std::ranges::count(OPPOSITE, number) ? -value : value;
    }
    return mirrored;
}

Steps Mirrored(Steps steps) {
    for (Step& step : steps) step.changes = Mirrored(step.changes);
    return steps;
}

void Append(Steps& steps, Steps more) {
    steps.insert(steps.end(), more.begin(), more.end());
}

// People say where a hand is; the arm swings there about the shoulder.
void AimHand(std::vector<float>& numbers) {
    // Turns x, y and z into height angle, sideways angle and distance, in place. A hand at 0.3, 0,
    // 0.3 becomes 0 degrees, 45 degrees and 0.424. A fourth number stays as it was.
    glm::vec3 place(numbers[0], numbers[1], numbers[2]);
    numbers[0] = glm::degrees(std::atan2(place.y, std::hypot(place.x, place.z)));
    numbers[1] = glm::degrees(std::atan2(place.z, place.x));
    numbers[2] = glm::length(place);
}

void ReadPart(const PartWord& part, Words& words, Changes& changes) {
    std::vector<float> numbers;
    while (std::optional<float> number = words.TakeNumber()) numbers.push_back(*number);
    if (numbers.empty() || numbers.size() > part.count)
        throw Error(fmt::format("\"{}\" takes one to {} numbers", part.word, part.count));
    // Numbers left out become 0 and are set too, so they don't keep their earlier values: "turn
    // 90" means 90, 0, 0. This has to come before AimHand, which reads three of them.
    numbers.resize(part.count);
    if (part.parts[0] == Posture::L_HAND || part.parts[0] == Posture::R_HAND) AimHand(numbers);
    for (int first : part.parts)
        for (size_t i = 0; i < part.count; ++i) changes[first + int(i)] = numbers[i];
}

void Apply(const Changes& changes, Posture& posture) {
    for (auto [number, value] : changes) posture.numbers[size_t(number)] = value;
}

}  // namespace

class MotionReader {
public:
    explicit MotionReader(const MotionBook& book) : m_book(book) {}

    // Each motion starts from the pose "stand", which the book must therefore describe. The steps
    // change that posture one after another, and what a key doesn't mention carries over from the
    // key before.
    FigureMotion Read(const std::string& name) {
        FigureMotion motion{name};
        Steps steps = StepsOf(name, motion);
        Posture posture;
        Apply(PoseOf("stand"), posture);
        if (motion.isLooping) {
            // A loop begins as it ends, but for the whole turns that it makes.
            for (const Step& step : steps) Apply(step.changes, posture);
            // Brings the turn back to within half a circle: a loop that ends at 360 starts at 0
            // and so really spins, yet both ends look the same. Steps set values rather than add
            // to them, so playing them again from here leads to the same end.
            for (size_t i = 0; i < 3; ++i) {
                float& angle = posture.numbers[Posture::TURN + i];
                angle = std::remainder(angle, 360.f);
            }
        }
        // Beats() reads the last key, so this one must be there before the steps are counted.
        motion.keys.push_back({0, posture});
        for (const Step& step : steps) {
            Apply(step.changes, posture);
            // Steps without beats rewrite the opening key as long as it is the sole one. Later
            // they would put two postures at one moment, and are refused.
            if (step.beats > 0)
                motion.keys.push_back({motion.Beats() + step.beats, posture, step.ease, step.isSliding});
            else if (motion.keys.size() == 1)
                motion.keys[0].posture = posture;
            else
                throw Error("only its first keys may take no time");
        }
        if (motion.keys.size() < 2) throw Error("it takes no time");
        return motion;
    }

private:
    // Finds an entry and marks it as open until the caller takes it off m_open again. If a plays b
    // and b plays a, the second a is still open and the reading stops here instead of going round
    // forever.
    const MotionBook::Entry& Enter(const std::map<std::string, MotionBook::Entry>& entries, const std::string& name,
                                   const char* what) {
        auto found = entries.find(name);
        if (found == entries.end()) throw Error(fmt::format("no file describes the {} \"{}\"", what, name));
        if (std::ranges::count(m_open, &found->second)) throw Error(fmt::format("\"{}\" is made of itself", name));
        m_open.push_back(&found->second);
        return found->second;
    }

    Changes PoseOf(const std::string& name) {
        // A "~" before the name asks for the mirror image, and the rest of the name is looked up
        // as usual.
        if (name.starts_with('~')) return Mirrored(PoseOf(name.substr(1)));
        const MotionBook::Entry& pose = Enter(m_book.m_poses, name, "pose");
        // The lines can be joined as they are, because each still begins with the space that
        // marked it as belonging to the pose.
        std::string text = pose.head;
        for (const std::string& line : pose.lines) text += line;
        Words words(text);
        Step step;
        ReadKey(words, step);
        m_open.pop_back();
        // Just the numbers are handed back. An ease or a slide written in a pose has no effect on
        // the key that uses it.
        return step.changes;
    }

    // Words count from left to right and later ones win, so a key can name a pose and then correct
    // a part of it. Names of parts and eases are tried first, which hides a pose of the same name.
    void ReadKey(Words& words, Step& step) {
        while (!words.IsEmpty()) {
            std::string word = words.Take();
            auto part = std::ranges::find(PART_WORDS, word, &PartWord::word);
            if (part != std::end(PART_WORDS))
                ReadPart(*part, words, step.changes);
            else if (EASE_WORDS.contains(word))
                step.ease = EASE_WORDS.at(word);
            else if (word == "slide")
                step.isSliding = true;
            else
                for (auto [number, value] : PoseOf(word)) step.changes[number] = value;
        }
    }

    // Another motion's keys, up to a beat.
    Steps ReadPlay(Words& words) {
        std::string name = words.Take();
        bool isMirrored = name.starts_with('~');
        // Takes the other motion's tempo, bounce and looping, which are then dropped. Its usual
        // ease and slide do come along, as they are already in its steps.
        FigureMotion other;
        Steps steps = StepsOf(name.substr(isMirrored), other);
        float left = words.TakeNumber().value_or(std::numeric_limits<float>::infinity());
        // Counts the beats down while going through the steps in order. With 4 beats and steps of
        // 1, 2 and 2, what is left is 3, 1 and -1, so the third goes as a whole and isn't
        // shortened. The small margin forgives rounding.
        std::erase_if(steps, [&left](const Step& step) { return (left -= step.beats) < -0.001f; });
        return isMirrored ? Mirrored(steps) : steps;
    }

    void ReadCommand(Words& words, Steps& steps) {
        std::string command = words.Take();
        if (command == "play") {
            Append(steps, ReadPlay(words));
        } else if (command == "mirror") {
            Append(steps, Mirrored(steps));
        } else if (command == "times") {
            // The copy is taken before anything is added, or each round would double the steps.
            // "times 3" adds it twice for three in all; without a number it is played twice.
            Steps once = steps;
            for (int left = int(words.TakeNumber().value_or(2)); left > 1; --left) Append(steps, once);
        } else {
            throw Error(fmt::format("a key begins with its beats, not with \"{}\"", command));
        }
        if (!words.IsEmpty()) throw Error(fmt::format("nothing more may follow \"{}\"", command));
    }

    // "mirror" and "times" repeat their line or, as a line of their own, everything above.
    void ReadLine(const std::string& line, const Step& usual, Steps& all) {
        std::string first = Words(line).Take();
        Steps phrase;
        // When the line begins with one of these words, its steps go straight into the whole
        // motion, and the phrase added at the end stays empty. Otherwise a repeat later in the
        // line sees no more than the line itself.
        Steps& steps = first == "mirror" || first == "times" ? all : phrase;
        for (const std::string& key : Text::Split(line, '|')) {
            Words words(key);
            std::optional<float> beats = words.TakeNumber();
            if (!beats) {
                ReadCommand(words, steps);
                continue;
            }
            // Starts from the motion's usual ease and slide, which the key's own words may then
            // change.
            steps.push_back(usual);
            steps.back().beats = *beats;
            ReadKey(words, steps.back());
        }
        Append(all, phrase);
    }

    // What holds for the whole motion goes into it, and what for each key into the result.
    static Step ReadHead(const std::string& head, FigureMotion& motion) {
        Step usual;
        for (Words words(head); !words.IsEmpty();) {
            std::string word = words.Take();
            // A missing number counts as 0, so "tempo" or "bounce" without a positive number falls
            // through to the error at the end.
            float number = words.TakeNumber().value_or(0);
            if (word == "tempo" && number > 0)
                motion.tempo = number;
            else if (word == "bounce" && number > 0)
                motion.bounce = number;
            else if (word == "slide")
                usual.isSliding = true;
            else if (EASE_WORDS.contains(word))
                usual.ease = EASE_WORDS.at(word);
            else
                throw Error(fmt::format("\"{}\" can't stand so behind its name", word));
        }
        return usual;
    }

    Steps StepsOf(const std::string& name, FigureMotion& motion) {
        const MotionBook::Entry& entry = Enter(m_book.m_motions, name, "motion");
        motion.isLooping = entry.kind == "loop";
        Step usual = ReadHead(entry.head, motion);
        Steps steps;
        for (const std::string& line : entry.lines) ReadLine(line, usual, steps);
        m_open.pop_back();
        return steps;
    }

    const MotionBook& m_book;
    std::vector<const MotionBook::Entry*> m_open;  // being read, the outermost first
};

MotionBook::MotionBook(std::string_view text) {
    Entry* entry = nullptr;
    for (std::string line : Text::Split(text, '\n')) {
        line = line.substr(0, line.find('#'));
        if (Text::Trim(line).empty()) continue;
        // A leading space ties a line to the entry above it. Before the first entry there is
        // nothing to tie it to, and the line is read as a beginning.
        if (entry && line.starts_with(' ')) {
            entry->lines.push_back(line);
            continue;
        }
        std::istringstream stream(line);
        std::string kind, name, head;
        std::getline(stream >> kind >> name, head);
        if (name.empty() || (kind != "pose" && kind != "once" && kind != "loop"))
            throw Error(fmt::format("\"{}\" begins no pose and no motion", line));
        // Poses and motions live in separate maps, so one of each may share a name. Elements of a
        // map stay where they are as it grows, which lets entry point to one while others are
        // added.
        auto [place, isNew] = (kind == "pose" ? m_poses : m_motions).emplace(name, Entry{kind, head});
        if (!isNew) throw Error(fmt::format("\"{}\" is described twice", name));
        if (kind != "pose") m_names.push_back(name);
        entry = &place->second;
    }
}

std::string MotionBook::TextOf(const std::string& folder) {
    std::string text;
    for (const std::string& file : Files::List(folder)) {
        if (!file.ends_with(".motions")) continue;
        std::optional<std::string> part = Files::Read(folder + "/" + file);
        if (!part) throw Error(fmt::format("can't read {}/{}", folder, file));
        // The added line break keeps a file's last line apart from the next file's first. The
        // whole is read as one text, so a name may not return in another file.
        text += *part + "\n";
    }
    return text;
}

FigureMotion MotionBook::Get(const std::string& name) const {
    try {
        // A new reader for each call starts with nothing open, even if an earlier reading broke
        // off halfway.
        return MotionReader(*this).Read(name);
    } catch (const Error& error) {
        throw Error(fmt::format("motion \"{}\": {}", name, error.what()));
    }
}

std::vector<std::string> MotionBook::Names() const {
    return m_names;
}

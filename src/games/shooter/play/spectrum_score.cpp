/*
 * Lays the score out from left to right with one sprite for each digit, and keeps the total, never
 * below 0, that AddScore builds on.
 */
#include "games/shooter/play/spectrum_score.h"

#include "games/shooter/kit/frames.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Score, Component, FIELDS(numbers, commas, numberStrings))

void Spectrum_Score::SetScore(int score) {
    constexpr float GAP_NUMBER_SPRITE = 38, GAP_COMMA_SPRITE = 30, GAP_BEHIND_SPRITE = 30;
    totalScore = std::max(score, 0);
    for (const auto* sprites : {&numbers, &commas})
        for (Ref<Sprite> sprite : *sprites) sprite->SetAlpha(0);

    std::string digits = std::to_string(totalScore);
    auto show = [](Ref<Sprite> sprite, float x) {
        sprite->Object().SetLocalPosition({x, 0, 0});
        sprite->SetAlpha(1);
    };
    size_t comma = 0;
    float x = 0;
    for (size_t i = 0; i < std::min(digits.size(), numbers.size()); ++i) {
        // The count of digits left, this one included, decides: in 12345, i = 2 leaves 3, so the
        // comma goes 30 past the digit 2 and the digit 3 stands 60 past it.
        bool isAfterComma = i > 0 && (digits.size() - i) % 3 == 0;
        if (isAfterComma && comma < commas.size()) show(commas[comma++], x + GAP_COMMA_SPRITE);
        if (i > 0) x += isAfterComma ? GAP_COMMA_SPRITE + GAP_BEHIND_SPRITE : GAP_NUMBER_SPRITE;
        ShowFrame(*numbers[i], numberStrings.at(size_t(digits[i] - '0')));
        show(numbers[i], x);
    }
}

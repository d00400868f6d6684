/*
 * Loads a question's picture on demand and keeps it by question ID, so that Of can hand it out at
 * once without waiting.
 */
#include "games/quiz/question/quiz_images.h"

#include "core/tables/table_manager.h"
#include "core/waiting/waits.h"
#include "games/game_records.h"
#include "platform/render/texture.h"

REFLECT(QuizImages, Component)

Routine QuizImages::DownLoadImageProcess(uint32_t id) {
    std::shared_ptr<QUIZDATA> question = TableManager::m_QuizTable.get(int(id));
    if (!question || !question->Image || quizImage.contains(question->ID)) co_return;
    std::shared_ptr<Texture> picture = co_await LoadPicture(question->Image);
    // A failed load leaves no entry, so Of gives null for that question and a later call tries
    // again.
    if (picture) quizImage[question->ID] = {question->Image, picture};
}

Routine QuizImages::DownLoadImage(uint32_t id, Callback<void()> complete) {
    co_await DownLoadImageProcess(id);
    complete();
}

std::shared_ptr<Texture> QuizImages::Of(int id) const {
    auto found = quizImage.find(id);
    return found == quizImage.end() ? nullptr : found->second.texture;
}

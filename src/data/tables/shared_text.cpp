/*
 * Builds the counted block that copies of a text share and frees it when the last user lets go; an
 * empty text gets none.
 */
#include "data/tables/shared_text.h"

SharedText::SharedText(std::string_view text) {
    if (text.empty()) return;
    void* memory = std::malloc(sizeof(Block) + text.size());
    if (!memory) throw std::bad_alloc();
    m_block = new (memory) Block{{1}, uint32_t(text.size())};
    std::memcpy(m_block + 1, text.data(), text.size());
}

void SharedText::Release() {
    if (m_block && m_block->users.fetch_sub(1, std::memory_order_acq_rel) == 1) std::free(m_block);
}

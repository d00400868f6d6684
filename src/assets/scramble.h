#pragma once

// Avatar content lies scrambled in its bundles: the end of the bytes is moved to the front, behind a header of no
// meaning. How much is moved follows from the name, so that each asset differs. The packer hides, the client reveals.
namespace Scramble {

std::vector<uint8_t> Hide(std::span<const uint8_t> bytes, std::string_view name);
// Throws when the bytes can't have been made by Hide under this name.
std::vector<uint8_t> Reveal(std::span<const uint8_t> stored, std::string_view name);

}  // namespace Scramble

#pragma once

// Enciphers small texts with a key that never leaves this device: a file that only its owner can read, made on first
// use. A copied settings file alone gives nothing away.
namespace SecretBox {

// `context` is bound to the text: it opens only under the same one. None when there is no key, so that nothing
// is ever kept in the clear instead.
std::optional<std::string> Seal(std::string_view text, std::string_view context);
std::optional<std::string> Open(std::string_view sealed, std::string_view context);

}  // namespace SecretBox

/*
 * Turns an order into the bundle that is served, and computes the digest that tells whether an
 * earlier bundle still fits. Both take the same order, maker and scrambling flag, so anything new
 * that changes a bundle's bytes must enter the digest too, or stale bundles would be kept.
 */
#include "packer/bundling.h"

#include "assets/scramble.h"
#include "packer/screen_files.h"
#include "platform/device/culture.h"
#include "platform/device/digest.h"
#include "platform/scene/entity.h"

// Makers are recognised by their function's address, so each needs an entry in MAKER_DIGESTS.
static const char* DigestOf(AssetMaker make) {
    auto found = std::ranges::find(MAKER_DIGESTS, make, &MakerDigest::make);
    if (found == MAKER_DIGESTS.end()) throw Error("a maker stands outside the namespace Makers");
    return found->digest;
}

std::string BundleDigest(const AssetOrder& order, AssetMaker make, bool isScrambled) {
    std::string text = fmt::format("{} {} {}\n", DigestOf(make), isScrambled, order.path);
    if (ScreenFiles::IsIn(order)) text += DigestOf(Makers::Screen);
    // The length before each value keeps a value with line breaks from reading like further facts.
    // The map is sorted, so equal facts give equal text.
    for (const auto& [fact, value] : order.facts) text += fmt::format("{}={}:{}\n", fact, value.size(), value);
    return Digest::Sha256Hex(Digest::BytesOf(text));
}

std::vector<uint8_t> MakeBundle(const AssetOrder& order, AssetMaker make, bool isScrambled) {
    // Unlike order.name, this keeps the ending: ".../itemicon/Hat_icon" gives "hat_icon".
    std::string file = Culture::ToLower(order.path.substr(order.path.rfind('/') + 1));
    BundleWriter bundle(file + ".abpack");
    if (order.kind != "ui" && ScreenFiles::IsIn(order)) {
        // The template names what is made here as "made".
        ScreenFiles::Pack(order, bundle);
        // A copy, because the caller's order must keep its own name.
        AssetOrder part = order;
        part.name = "made";
        make(part, bundle);
    } else {
        make(order, bundle);
    }
    if (!isScrambled) return bundle.Finish();
    // The finished bundle is hidden under its file name and travels as a single text inside a
    // second bundle.
    BundleWriter outer(file + ".abpack");
    outer.Add("text", file, Scramble::Hide(bundle.Finish(), file));
    return outer.Finish();
}

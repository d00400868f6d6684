#pragma once

namespace Spectrum {

enum class Window { Rectangular, Hanning, Hamming, Blackman };

// The strength of as many equal bands as `bands` holds, from 0 Hz up to half the rate. `samples` are twice as many; a
// full-scale tone in the middle of a band gives 1 there.
void Analyse(std::span<const float> samples, std::span<float> bands, Window window);

}  // namespace Spectrum

#pragma once

// Draws each sprite file below `sources` into `drawn`, on all cores: shop/market.sprites becomes the atlas
// shop/market.json with shop/market.png. What hasn't changed since the last time is left alone, and what no file asks
// for any more is removed. Gives the number of pictures drawn; throws an error that names every fault.
size_t DrawFolder(const std::string& sources, const std::string& drawn);

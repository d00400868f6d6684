/*
 * Hands a song's facts to the composer, turned from text into numbers, and returns the chart's
 * bytes.
 */
#include "charts/composer.h"
#include "packer/asset_order.h"

std::vector<uint8_t> Makers::Chart(const AssetOrder& song, int difficulty) {
    ChartedSong facts{song.Fact("title"), song.Number("bpm"), song.Number("seconds"), int(song.Number("missions")),
                      song.Number("dance time")};
    return ComposeChart(facts, difficulty).Bytes();
}

#pragma once

namespace engine {

// The end of the cluster that begins at `start`. A cluster is what a reader takes for one sign, and is never cut apart:
// a letter with its marks, or a syllable of Devanagari or Thai.
size_t NextCluster(std::u32string_view text, size_t start);

// The beginning of a text, such as a name: at most so many characters, and only whole clusters.
std::string_view FirstClusters(std::string_view text, size_t mostCharacters);

}   // namespace engine

/*
 * Splits comma-separated text in one pass over its bytes, adding to the last cell of the last line
 * while one flag tells whether commas and line breaks count as plain text.
 */
#include "engine/text/Csv.h"

namespace engine {

std::vector<std::vector<std::string>> ReadCsv(std::string_view text)
{
    std::vector<std::vector<std::string>> lines{{""}};
    bool b_quoted = false;
    for (size_t i = 0; i < text.size(); ++i) {
        std::string& cell = lines.back().back();
        // The first quote is added here and the loop steps over the second.
        if (b_quoted && text.substr(i).starts_with("\"\""))
            cell += text[i++];
        else if (text[i] == '"')
            b_quoted = !b_quoted;
        else if (b_quoted)
            cell += text[i];
        else if (text[i] == ',')
            lines.back().emplace_back();
        else if (text[i] == '\n')
            lines.push_back({""});
        else if (text[i] != '\r')
            cell += text[i];
    }
    std::erase(lines, std::vector<std::string>{""});
    return lines;
}

}  // namespace engine

/*
 * Listens to the input field beside it and writes the text back with each banned word starred out,
 * using a word list loaded at the first change.
 */
#include "ui/widgets/BlockTextManager.h"

#include "account/session/BackendManager.h"
#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "engine/text/Unicode.h"
#include "engine/ui/InputField.h"

namespace MyGame {

using namespace engine;

const Class<BlockTextManager> BlockTextManager::listed = Class<BlockTextManager>("BlockTextManager");

void BlockTextManager::OnStarted()
{
    Get<InputField>()->changed.Add(*this, [this](const std::string& text) { Mask(text); });
}

static std::vector<std::string> BannedWords()
{
    std::vector<std::string> words;
    const auto list = Resources::Get<TextAsset>("BannedWords_" + BackendManager::language);
    if (!list) return words;

    constexpr std::string_view comma = "、";
    std::string_view text = list->text;
    while (!text.empty()) {
        const std::string_view word = text.substr(0, text.find(comma));
        if (!word.empty()) words.emplace_back(word);
        // The separator takes three bytes in UTF-8. "ab、cd" loses 5 bytes, then "cd" loses 2; the
        // min keeps the last step from running past the end.
        text.remove_prefix(std::min(word.size() + comma.size(), text.size()));
    }
    return words;
}

void BlockTextManager::Mask(const std::string& text)
{
    // Once filled, the list stays, even if the language changes later.
    if (words.empty()) words = BannedWords();

    std::string masked = text;
    for (const std::string& word : words) masked = ReplaceAll(masked, word, std::string(Length16(word), '*'));
    // Written back only if something was replaced, so text without banned words is left alone.
    if (masked != text) Get<InputField>()->SetText(masked);
}

}  // namespace MyGame

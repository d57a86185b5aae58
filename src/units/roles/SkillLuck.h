#pragma once

namespace MyGame {

// What a skill's chance to take the place of an attack depends on.
struct SkillChance {
    float chance = 0;           // of this skill, 0.2 for 20 %
    float together = 0;         // of all skills that go by chance
    int skills = 1;             // so many do
    float _upTriSkillPer = 0;   // raises the chance by a share
    float _addTriSkillPer = 0;  // is added to it

    int Thousandths() const;  // about a third of `chance` for a single skill: misses make up for it
    float HowOften() const;   // the share of all attacks that become the skill in the end: what players are told
};

// The luck of one skill. Each attack without it makes the next one likelier; one that was not due makes it less so.
class SkillLuck {
public:
    bool Try(const SkillChance& chance);

private:
    friend SkillChance;
    void Note(const SkillChance& chance, bool b_came);
    int missed = 0;  // in thousandths
};

}  // namespace MyGame

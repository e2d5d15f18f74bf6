-- What heroes' pages say about a skill. An empty description leaves the word to the skill itself.
SkillMgr = {}

function SkillMgr.GetInstance() return SkillMgr end

-- The second text tells what the levels have added; "&" begins another line.
function SkillMgr.GetSkillDes(self, skill, levels)
  return "", KeywordsMgr.T("MSG_FELLOW_SKILL_DES") .. " +" .. levels
end

-- What stays in memory, and where music lies.
UICacheEffects = {}
UIResidentIDs = {}
UICachePackages = { uieffectAB = "effect-ui" }
CacheTreshold = { Good_MaxModelNum = "30", Good_MaxUIEffectNum = "20", Normal_MaxModelNum = "15", Normal_MaxUIEffectNum = "15" }
UIPreload = { "TopMenu" }

MusicABName = {}
for _, name in ipairs { "Music_Login", "Music_Maincity", "Music_Pub", "Music_BossBattle", "Music_fight_2", "Music_Chuan", "Music_Opening_1", "Effect_Win", "Effect_Defeat" } do
  MusicABName[name] = "music/" .. name:lower()
end

-- Sounds of effects on pages, by the effect's name: of those that come once, not of a glow that stays.
EffectSound = {
  EFX_ship_levelup_prefab = "Audio_level",
  EFX_badgedetailUIPage_prefab = "Audio_level",
  EFX_GuidTrainUIPage_prefab = "Audio_level",
  FX_CultivatePart_prefab = "Audio_level",
  EFX_badgecombine_1_prefab = "UI_Equipment_jinglian",
  EFX_Cam_Coin = "Audio_Coin",
  FX_GetTrasureUI_prefab = "Audio_star",
}

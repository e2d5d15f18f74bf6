-- Sounds of effects on pages, by the effect's name: of those that come once, not of a glow that stays.
EffectSound = {
  -- Somebody has risen.
  fx_zhuangbeishengjibao_prefab = "Audio_level",
  fx_hero_levelup_prefab = "Audio_level",
  fx_skill_levelup02_prefab = "Audio_level",
  EFX_ship_levelup_prefab = "Audio_level",
  EFX_badgedetailUIPage_prefab = "Audio_level",
  EFX_GuidTrainUIPage_prefab = "Audio_level",
  FX_CultivatePart_prefab = "Audio_level",

  -- Something has been won, found or woken.
  fx_TreasureWakeUp_2_prefab = "Audio_star",
  fx_shenglichuxian_prefab = "Audio_star",
  fx_StarUpUIPage_1_prefab = "Audio_star",
  fx_jiubeipengzhuang_prefab = "Audio_star",
  fx_TreasureWishUIPage_light_prefab = "Audio_star",
  fx_TreasureWakeUIPage_one_prefab = "Audio_star",
  fx_TreasureWakeUIPage_two_prefab = "Audio_star",
  fx_TreasureWakeUIPage_three_prefab = "Audio_star",
  EFX_jiban_light_prefab = "Audio_star",
  FX_GetTrasureUI_prefab = "Audio_star",
  ["EFX_TreasureWakeUpSuccess 1_1_prefab"] = "Audio_star",
  EFX_getheroscroll_prefab = "Audio_DayCost",

  -- Something has been made stronger or mended.
  fx_IntensifyUIPart_prefab = "UI_Equipment_jinglian",
  fx_Ship_qianghua_prefab = "UI_Equipment_jinglian",
  EFX_badgecombine_1_prefab = "UI_Equipment_jinglian",

  -- Gulls, and what else is in chests.
  EFX_Cam_Coin = "Audio_Coin",
  EFX_ChestLight_mu_perfab = "Audio_Coin",
  EFX_ChestLight_yin_perfab = "Audio_Coin",
  EFX_ChestLight_jin_perfab = "Audio_Coin",
}

-- Sounds of effects on pages, by the effect's name.
EffectSound = {}

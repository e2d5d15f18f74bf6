namespace Velmora.Game;

/// <summary>What belongs to the harbour beside its people: houses that open when they are touched, smoke, fish, and shadows that follow the sun.</summary>
[Scripted]
public static class HarbourLife
{
    const string package = "harbour";

    /// <summary>Once for each visit, before anybody comes who throws a shadow.</summary>
    public static void Open()
    {
        var place = new Node("Harbour");
        var sun = place.Add<RealTimeShadowManager>().light;
        Load.One(package, "Houses", under: place).For(place, _ => { });
        Boyancy.Here?.Node.Need<SimpleSpecularLighting>().specularLight = sun?.Node;
        Load.One(package, "Life", under: place).For(place, life =>
        {
            if (life?.Find("Fish") is not { } fish) return;
            life.Find("Bunting")?.Active = DataTableMgr.Instance.GetCurrentFestivalEntry() is not null;
            // Without a look of its own it changes nothing.
            place.Add(new SceneSetting()).globalEffects.Add(new()
            {
                effect = fish, sound = "Audio_Sea_Splash", minContinueTime = 1.5f, maxContinueTime = 1.5f, minInterval = 12, maxInterval = 45,
            });
        });
    }
}

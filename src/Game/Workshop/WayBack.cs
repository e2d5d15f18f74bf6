namespace Velmora.Game;

/// <summary>Leads from the harbour, as players see it, back to the benches. Meanwhile other ways home lead to the harbour too.</summary>
sealed class WayBack : Component
{
    ToolPanel? panel;

    internal static bool IsAshore { get; private set; }

    [Bench(15, "The harbour", "The game as players see it")]
    internal static void GoAshore()
    {
        IsAshore = true;
        UIManager.Instance.OpenScreen(PAGE_ID_MAINSCREEN);
    }

    void Return()
    {
        IsAshore = false;
        UIManager.Instance.OpenScreen(PAGE_ID_WORKSHOP);
    }

    protected override void OnFrame()
    {
        // Whoever talks there would go on behind the benches.
        var here = UIManager.Instance is { CurrentOpenScreenId: PAGE_ID_MAINSCREEN, ExistPage: false }
            && UIDialogController.Instance is not { IsDialogEnd: false };
        if (here && panel is not { Node.IsAlive: true }) (panel = new("WayBack")).Button("Workshop", 570, 4, 140, 36, Return);
        else if (!here && panel is not null)
        {
            panel.Destroy();
            panel = null;
        }
    }
}

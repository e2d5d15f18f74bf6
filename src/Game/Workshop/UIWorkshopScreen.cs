namespace Velmora.Game;

/// <summary>All benches of the workshop, over the harbour.</summary>
[Page(PAGE_ID_WORKSHOP, "ui/workshop:UIWorkshopScreen", InWorkshop = true)]
public sealed class UIWorkshopScreen : UIBaseScreen
{
    Cells<Registration> benches = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        benches = Cells<Registration>("ImgBg/MaskBench", bench => bench.Attribute, (cell, bench) =>
        {
            var about = (BenchAttribute)bench.Attribute;
            cell.Text("LblTitle", about.Title);
            cell.Text("LblNote", about.Note);
            cell.Tap(() => Use(bench));
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (World.Scenes.Find(WorkshopScene.Name) is null) World.Scenes.Load(WorkshopScene.Name, beside: true);
        if (Pages.UIRoot.Find(nameof(WayBack)) is null) new Node(nameof(WayBack), Pages.UIRoot).Add<WayBack>();
        benches.Show(Workshop.Benches);
        // A fight that has ended here has left its own.
        MusicMgr.Instance?.PlayBGMusic(MusicMgr.music_login);
        Show();
    }

    void Use(Registration bench)
    {
        // What is tried may fail, and the workshop stays open.
        try
        {
            if (bench.Method is Action act) act();
            else if (WorkshopScene.Find(bench.Type) is { } tool)
                Pages.OpenPage(PAGE_ID_SWITCHES, new() { ["component"] = JsonValue.Live(tool) });
            else Pages.OpenPage(PageOf(bench.Type));
        }
        catch (Exception problem)
        {
            Journal.Exception(problem, ((BenchAttribute)bench.Attribute).Title);
            Pages.MessagePopUp(problem.Message);
        }
    }

    static int PageOf(Type type) => ((PageAttribute)Registry.Of<PageAttribute>().First(page => page.Type == type).Attribute).Id;
}

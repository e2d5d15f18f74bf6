using System.Collections;

namespace Velmora.Game;

partial class UIBasePage
{
    /// <summary>Seconds that the effects of a page get, twice.</summary>
    const double patience = 1;

    /// <summary>In square units; smaller pictures are drawn in no time.</summary>
    const float ground = 50_000;

    Load? loading;
    int spinner;

    /// <summary>Its templates are on their way.</summary>
    public bool AssetLoading => loading is { Done: false };

    void CreatePageBody()
    {
        PageBody = Node;
        var box = Node.NeedBox();
        box.Size = Pages.UIRoot.NeedBox().Size;
        canvas = Node.Add(new Surface { Override = true, Enabled = false });
        Node.Add<GraphicRaycaster>();
        group = Node.Add(new Group { Interactable = false });
        ComeForward();
        SortingOrder = WantedOrder;
    }

    void ComeForward()
    {
        Node.MoveToLast();
        // The buttons of the main functions lie over all pages but these.
        if (!IsTop) Pages.UIRoot.Find("UIMainFunctionUIButton")?.MoveToLast();
    }

    void LoadTemplates()
    {
        if (PageType == 0) spinner = Pages.PopupAnimLoading();
        var wanted = Load.Many("", StrAssetBundle, under: Node);
        loading = wanted;
        wanted.For(this, found => Try(() => OnAssetsLoaded(found)));
        // Each step of a load takes a frame, and drawing those would take longer than the load.
        World.RushUntil(() => IsShow || IsDisposed);
    }

    void StopLoading()
    {
        loading?.Drop();
        loading = null;
        preparing?.Stop();
        EndSpinner();
    }
    void EndSpinner()
    {
        if (spinner > 0 && UIManager.IsValid) Pages.CleanAnimLoading(spinner);
        spinner = 0;
    }

    Routine? preparing;

    /// <summary>Its templates have come, copied into the page.</summary>
    public virtual void OnAssetsLoaded(Node?[]? objects)
    {
        EndSpinner();
        templates = objects?.OfType<Node>().ToArray() ?? [];
        if (templates.Length == 0 || templates.Length < objects!.Length)
        {
            var missing = StrAssetBundle.FirstOrDefault() ?? "";
            Log.e("null gameobject on assets load: {0}", missing);
            GiveUp();
            // Without any screen there would be nothing to see at all.
            if (PageType == 1 && !Pages.ExistScreen) GameMgr.Instance.TellDamage(missing.Split(':')[0], $"{missing} cannot be opened");
            return;
        }
        foreach (var template in templates)
            if (template.NeedBox() is { AnchorMin: { X: 0, Y: 0 }, AnchorMax: { X: 1, Y: 1 } } box) box.Fill();
        TakeTopMenu();
        Foresee();
        preparing = Run(Prepare());
    }

    /// <summary>Its largest pictures are drawn while it is still being filled; those beyond the window can wait.</summary>
    void Foresee()
    {
        Layout.Now(Node);
        var window = SkiaSharp.SKRect.Create(Drawing.Width, Drawing.Height);
        Look.Foresee(Node.Below<Picture>().Where(picture => picture.Box.Width * picture.Box.Height >= ground
            && Interface.OnCanvas(picture.Node).IntersectsWith(window)));
    }

    IEnumerator Prepare()
    {
        while (ResMgr.Instance is { IsUnloadingUnused: true }) yield return null;
        EffectCfg = new(Node);
        if (!EffectCfg.IsEmpty)
        {
            // A missing effect must not keep the page away. One that was unloaded meanwhile comes when it is asked for again.
            yield return Wait.Until(() => EffectCfg.Ready, patience);
            if (!EffectCfg.Ready) EffectCfg.Fetch();
            yield return Wait.Until(() => EffectCfg.Ready, patience);
            if (!EffectCfg.Ready) Log.w("{0} opens without its effects {1}", this, string.Join(", ", EffectCfg.Missing));
            EffectCfg.Attach();
        }
        Try(() =>
        {
            Enabled = true;
            Widgets.Bind(this, Template);
            BindClicks(this, Template);
            Listen(this, EID_CONNECTION_EVENT, e => ConnectionLost(e.Code));
            InitializePage();
            if (!IsDisposed && Opening is not null) FillContent();
        });
    }
}

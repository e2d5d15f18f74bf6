namespace Velmora.Game;

/// <summary>A guild's flag wherever one is shown: its emblem on its colour, the brass of its step, and one to three stars.</summary>
static class GuildCrest
{
    public static void Fill(Node? flag, GuildItem guild) => Fill(flag, guild.Flag, guild.CurrentAchievementInfo);

    public static void Fill(Node? flag, GuildFlagItem look, GuildAchievementData? step)
    {
        if (!flag.IsAlive()) return;
        UIUtility.FillGuildFlag(flag.Find<Picture>("Logo"), flag.Find<Picture>("bg"), look);
        if (step is null) return;
        UIUtility.FillGuildAchievementIcon(flag.Find<Picture>("Dec"), step.Icon, flag.Find<Picture>("bg"), step.BgIcon);
        Stars(flag.Find("GrpStar"), step.Stars);
    }

    static void Stars(Node? group, int count)
    {
        if (group?.Find("Star") is not { } template) return;
        for (var i = 0; i < count; i++)
        {
            if (group.Find($"Star{i}") is not { } star) (star = template.Copy(group)).Name = $"Star{i}";
            star.Active = true;
        }
        for (var i = count; group.Find($"Star{i}") is { } rest; i++) rest.Active = false;
        template.Active = false;
    }
}

/// <summary>Chooses emblem and colour of a flag, step by step, and shows what comes of it.</summary>
sealed class FlagChooser
{
    readonly UIBasePage page;
    readonly Node group;
    readonly GuildData guilds = GameMgr.Player.GuildMgr;
    int emblem, colour;

    /// <param name="group">Holds GrpFlag, Emblem and Color.</param>
    public FlagChooser(UIBasePage page, Node group)
    {
        (this.page, this.group) = (page, group);
        Arrow("Emblem/Btn_Left", () => emblem--);
        Arrow("Emblem/Btn_ Right", () => emblem++);
        Arrow("Color/Btn_Left", () => colour--);
        Arrow("Color/Btn_ Right", () => colour++);
        Fill();
    }
    void Arrow(string path, Action step) => page.SetButtonEventListener(group.Find<Button>(path), () => { step(); Fill(); });

    public int Emblem => guilds.IconIdList.ElementAtOrDefault(emblem);
    public int Colour => guilds.ColorIdList.ElementAtOrDefault(colour);
    /// <summary>There is something to choose from.</summary>
    public bool IsReady => Emblem != 0 && Colour != 0;

    public void Begin(int emblemId, int colourId)
    {
        (emblem, colour) = (Math.Max(guilds.IconIdList.IndexOf(emblemId), 0), Math.Max(guilds.ColorIdList.IndexOf(colourId), 0));
        Fill();
    }

    void Fill()
    {
        Ends("Emblem", emblem, guilds.IconIdList.Count);
        Ends("Color", colour, guilds.ColorIdList.Count);
        UIUtility.FillGuildFlag(group.Find<Picture>("GrpFlag/Logo"), group.Find<Picture>("GrpFlag/bg"), Emblem, Colour);
        UIUtility.FillGuildFlag(group.Find<Picture>("Emblem/ Empirical Change"),
            group.Find<Picture>("Color/Color Change"), Emblem, Colour);
    }
    void Ends(string row, int at, int count)
    {
        group.Find($"{row}/Btn_Left")?.Active = at > 0;
        group.Find($"{row}/Btn_ Right")?.Active = at + 1 < count;
    }
}

/// <summary>A few words to everybody at the table: it counts the letters that are left and goes when they were sent.</summary>
sealed class GuildLetter
{
    readonly Node body;
    readonly Field words;
    readonly int longest;

    public GuildLetter(UIBasePage page, Node body, int longest, string empty, Func<string, int> send, Action? closed = null)
    {
        (this.body, this.longest, words) = (body, longest, body.Find<Field>("ImgNameBG/Name")!);
        words.Limit = longest;
        words.Changed.Add(text =>
        {
            words.Text = FilterKeyWords.ReplaceKeywords(text) ?? "";
            Count();
        });
        page.SetButtonEventListener(body.Find<Button>("ImgFrame/BtnClose"), () => { body.Active = false; closed?.Invoke(); });
        page.SetButtonEventListener(body.Find<Button>("ImgFrame/BtnGO"), () =>
        {
            var text = words.Text;
            if (text.Trim().Length == 0) UIManager.Instance.MessagePopUp(KeywordsMgr.T(empty));
            else if (FilterKeyWords.Contain(text)) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_PLAYERINFO_ILLEGAL_NAME"));
            // Nothing that was written is lost while another request is on its way.
            else if (page.Ask(() => send(text)) == RPCCallRecord.Sent) { body.Active = false; closed?.Invoke(); }
        });
        body.Active = false;
    }

    public string Text { set => words.Text = value; }

    public void Show(string? text = null)
    {
        if (text is not null) words.Text = text;
        body.Active = true;
        Count();
    }
    void Count() => body.Find<Label>("ImgFrame/Text")?.Text = KeywordsMgr.T("MSG_GUILD_CAN_INPUT_COUNT").Fill(longest - words.Text.Length);
}

namespace Velmora.Game;

/// <summary>A row of steps that opens at the one where somebody stands.</summary>
public abstract class UIGuildStepPage<T> : GuildRoomPage
{
    protected abstract int Current { get; }
    protected abstract IReadOnlyDictionary<int, T> Steps { get; }
    protected abstract void FillStep(Node row, T step);

    protected override void InitializePage()
    {
        base.InitializePage();
        var (list, template) = (Template.Find("ImgFrame/Mask/List")!, Template.Find("ImgFrame/Mask/Group")!);
        foreach (var row in list.Children) row.Active = false;
        Refills(FillSteps);
        foreach (var (level, _) in Steps)
        {
            if (list.Find($"Item{level}") is not { } row) (row = template.Copy(list)).Name = $"Item{level}";
            row.Active = true;
        }
        template.Active = false;
        FillSteps();
    }

    void FillSteps()
    {
        foreach (var (level, step) in Steps) FillStep(Template.Find($"ImgFrame/Mask/List/Item{level}")!, step);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Show();
        var place = Steps.Count > 2 ? Math.Clamp((Current - 2f) / (Steps.Count - 2), 0, 1) : 0;
        Later(0.1f, () => Template.Find<ScrollArea>("ImgFrame/Mask")?.Position = new(place, 0));
    }
}

/// <summary>How far a guild's flag is known, step by step.</summary>
[Page(PAGE_ID_GUILD_ACHIEVEMENT_INFO, "ui/guild:AchievementViewUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIGuildAchievementInfoPage : UIGuildStepPage<GuildAchievementData>
{
    protected override int Current => Guild!.AchievementLevel;
    protected override IReadOnlyDictionary<int, GuildAchievementData> Steps => Guild!.AchievementDic;

    protected override void FillStep(Node row, GuildAchievementData step)
    {
        FillText(row, "Title/Text", step.Name);
        GuildCrest.Fill(row.Find("GrpFlag"), Guild!.Flag, step);
        row.Find("Finish")?.Active = Guild.AchievementLevel >= step.Level;
        Gift(row.Find("BtnRewardUp"), step.LevelRewards);
        Gift(row.Find("BtnRewarDown"), step.DailyRewards);
        // A step knows what the next one asks for.
        var aims = Steps.GetValueOrDefault(step.Level - 1)?.NextConditions ?? [];
        row.Find("Aims")?.Active = aims.Count > 0;
        foreach (var (i, aim) in aims.Index()) FillText(row, $"Aims/Aim{i}/Value", aim.Target);
    }
}

/// <summary>What a captain may become at the Long Table, from a new face to family.</summary>
[Page(PAGE_ID_GUILD_HONOR_INFO, "ui/guild:HonorViewUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIGuildHonorInfoPage : UIGuildStepPage<GuildMemberHonourData>
{
    protected override int Current => Guild!.CurrentMember.CurrentHonourData?.Level ?? 1;
    protected override IReadOnlyDictionary<int, GuildMemberHonourData> Steps => Guild!.CurrentMember.HonourDic;

    protected override void FillStep(Node row, GuildMemberHonourData step)
    {
        var honour = Guild!.CurrentMember.Honour;
        UIUtility.FillGuildHonourNameIcon(row.Find<Picture>("Level"), step.Icon);
        FillText(row, "LblName", step.Name);
        Gift(row.Find("BtnReward"), step.WeeklyRewards);
        row.Find("GrpDown/GrpNo")?.Active = honour < step.MinHonor;
        row.Find("GrpDown/GrpMax")?.Active = honour >= step.MinHonor;
        FillText(row, "GrpDown/GrpNo/Amount", step.MinHonor);
        FillSlider(row.Find<Slider>("GrpDown/GrpNo/SliderFellowStone"),
            step.MinHonor > 0 ? Math.Min((float)honour / step.MinHonor, 1) : 1);
        FillText(row, "GrpDown/GrpNo/SliderFellowStone/LblAmount", $"{honour}/{step.MinHonor}");
    }
}

/// <summary>Somebody at the table has just said the captain's name.</summary>
[Page(PAGE_ID_GUILD_HONOR_LEVEL_UP, "ui/guild:HonorUp", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIGuildHonorLevelUpPage : GuildRoomPage
{
    protected override void FillContent()
    {
        base.FillContent();
        var member = Guild!.CurrentMember;
        var level = member.CurrentHonourData?.Level ?? 1;
        Face("After", level);
        Template.Find("ImgFrame/Before")?.Active = member.HonourDic.ContainsKey(level - 1);
        Face("Before", level - 1);
        Show();

        void Face(string side, int step)
        {
            UIUtility.FillPortrait(member.IconId, FindElementGo(Template, $"ImgFrame/{side}/Image")?.Get<Picture>());
            UIUtility.FillGuildHonourNameIcon(FindElementGo(Template, $"ImgFrame/{side}/Image/Level")?.Get<Picture>(),
                member.HonourDic.GetValueOrDefault(step)?.Icon ?? "");
        }
    }
}

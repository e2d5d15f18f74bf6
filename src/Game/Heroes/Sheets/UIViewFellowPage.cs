/*
 * Shows a hero by the ID that came with the chat mention. The ID is first looked up in the role
 * table: a known one gets a newly created actor, from which Fill draws card, grades and skills,
 * and an unknown one gets only the Unknown panel. The player's own progress with the hero plays no
 * part.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>Somebody whom others have mentioned in the chat, as he was when he was born.</summary>
[Page(PAGE_ID_VIEW_FELLOW, "ui/chat:ChatFellowUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIViewFellowPage : UIBasePage
{
    [Opened("FellowId")] readonly int id;

    const int skills = 4;
    // There a skill is explained without hiding whose it is.
    static readonly Vector3 below = new(0, 0.53f, 0);

    [Widget("GrpFrame/GrpUp")] readonly Node up = null!;
    [Widget("GrpFrame/GrpDown")] readonly Node down = null!;
    [Widget("GrpFrame/Unknown")] readonly Node unknown = null!;

    protected override void FillContent()
    {
        base.FillContent();
        // Others may know heroes of whom this game hasn't heard.
        var known = DataTableMgr.Instance.GetRoleTable(id) is not null;
        (up.Active, down.Active, unknown.Active) = (known, known, !known);
        if (known) Fill(PlayerActor.CreatePlayerActor(id));
        Show();
    }

    void Fill(PlayerActor hero)
    {
        HeroCard.Fill(up, hero);
        UIUtility.FillFellowMark(hero, up.Find<Picture>("SAB"));
        UIUtility.FillFellowMainType(hero, up.Find<Picture>("ImgKind"));
        UIUtility.FillFellowMainTypeText(hero, up.Find<Label>("LblKind"));
        FillText(up, "Name", hero.Name);
        HeroSheet.Grades(down.Find("GrpAttribute"), hero);
        // Each of the four slots must exist in the prefab; a hero with fewer skills leaves null
        // for the rest, and FillSkill hides those slots.
        for (var i = 0; i < skills; i++) FillSkill(down.Find($"GrpSkill/Skill{i}")!, UIUtility.SkillAt(hero, i));
    }

    void FillSkill(Node slot, BaseSkill? skill)
    {
        slot.Active = skill is not null;
        if (skill is null) return;
        UIUtility.FillSkill(skill, slot.Find<Picture>("ImgMask/ImgSkill"));
        // Taking below away puts the explanation 0.53 lower than the slot. The level is written as
        // a fixed Lv.1, since the hero is newly created.
        SetButtonEventListener(slot.Get<Button>(),
            () => Pages.ShowSkillInfo(skill, this, slot.Position - below, slot, true, ("Lv.1", SkillPart.GetDamageString(skill))));
    }

    [Click("GrpFrame/BtnClose")] void OnClickCloseBtn() => Close();
}

namespace Velmora.Game;

/// <summary>What a page can say of one boss. It stands beside a <see cref="BossTimeConfig"/>, one for each.</summary>
public sealed class BossTimeConfigData : Component
{
    public string bossName { get; set; } = "";
    public string skillName { get; set; } = "";
    public string skillDesc { get; set; } = "";
    public Sprite? skillIcon { get; set; }
    public Sprite? qualityIcon { get; set; }
}

/// <summary>Introduces one of several bosses whom a page knows. Which one, a movement of the page may change.</summary>
public sealed class BossTimeConfig : Component
{
    public float selectData { get; set; }
    public int currentData { get; private set; } = -1;

    protected override void OnFrame()
    {
        currentData = QivHelper.Round(selectData);
        if (Node.Components.OfType<BossTimeConfigData>().ElementAtOrDefault(currentData) is not { } boss) return;
        Write("GrpBossName/LblBossName0", boss.bossName);
        Write("GrpSkill/ImgNameBG/LblName", boss.skillName);
        Write("GrpSkill/ImgInfoBG/LblInfo", boss.skillDesc);
        Put("GrpSkill/ImgMask/ImgSkill", boss.skillIcon);
        if (boss.qualityIcon is not null) Put("GrpBossName/ImgLableType/ImgBoss", boss.qualityIcon);
    }

    void Write(string path, string text) => Node.Find<Label>(path)?.Text = text;
    void Put(string path, Sprite? picture) => Node.Find<Picture>(path)?.Sprite = picture;
}

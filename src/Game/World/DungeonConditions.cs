namespace Velmora.Game;

public enum DungeonCondition_Type
{
    DCT_Null, DCT_FellowMaxDeath, DCT_ComboHigher, DCT_FinishedTime, DCT_FellowInBattle, DCT_BossHurt,
    DCT_SSkillSumLess, DCT_SSkillSumHigher,
    DCT_HighestSingleHurt, DCT_AllFellowLevelSum, DCT_FellowSex,
}

/// <summary>Something that a fight may ask for.</summary>
public sealed record DungeonConditionItem(int ID, DungeonCondition_Type Type, int[] Parameter)
{
    public bool IsFinished { get; set; }
}

/// <summary>The conditions in a document: <c>{"DungeonCondition": [{"ID": 1, "Type": 3, "Parameter": [60]}]}</c>.</summary>
public sealed class DungeonConditionData(JsonValue document)
{
    public List<DungeonConditionItem> m_Data { get; } = [.. document["DungeonCondition"].Select(entry =>
        new DungeonConditionItem(entry.Int("ID"), (DungeonCondition_Type)entry.Int("Type"),
            [.. entry["Parameter"].Select(value => Math.Max(value.Int(), 0))]))];
}

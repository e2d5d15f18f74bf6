namespace Velmora.Game;

/// <summary>Attributes as pages tell them: "Attack +120", "Crit +2.5%".</summary>
public static class Stat
{
    /// <param name="id">An attribute from 1 on.</param>
    /// <param name="more">What is added to it on top, in green.</param>
    public static string Line(int id, float value, float more = 0) => $"{EquipAttributeDate.GetAttrName(id)} {Amount(id, value)}"
        + (more == 0 ? "" : " " + FontColorInfo.Coloured(Amount(id, more), FontColorInfo.Green));

    /// <summary>With its sign, and in percent where the attribute is a share.</summary>
    public static string Amount(int id, float value) =>
        EquipAttributeDate.IsPercent(id) ? $"{MathF.Round(value * 100, 1):+0.#;-0.#;+0}%" : $"{MathF.Round(value):+0;-0;+0}";
}

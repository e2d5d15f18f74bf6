namespace Velmora.Game;

/// <summary>Numbers that tell by their colour how they stand. What is neither good nor bad keeps that of its label.</summary>
static class Toned
{
    /// <summary>Red while there is too little of it.</summary>
    public static string Short(string text, bool lacks) => lacks ? FontColorInfo.Coloured(text, FontColorInfo.Red) : text;

    /// <summary>A price, red for who has less.</summary>
    public static string Price(long price, long held) => Short(ShortNumber.Money(price), held < price);
    public static string Price(int id, int type, long price) => Price(price, Costs.Held(id, type));

    /// <summary>What is there of what is needed, such as 12/20.</summary>
    public static string Part(long held, long needed) => $"{Short($"{held}", held < needed)}/{needed}";

    /// <summary>+180 in green or -20 in red.</summary>
    public static string Change(long by) =>
        FontColorInfo.Coloured($"{by:+0;-0;+0}", by < 0 ? FontColorInfo.Red : FontColorInfo.Green);
}

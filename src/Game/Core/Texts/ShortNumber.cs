namespace Velmora.Game;

/// <summary>Large numbers as widgets show them: cut, never rounded up.</summary>
public static class ShortNumber
{
    /// <summary>From 10000 on in thousands: 12345 is "12.3k", 123456 is "123k". There is no larger unit.</summary>
    public static string Thousands(long number) => number switch
    {
        <= 9999 => $"{number}",
        <= 99999 => $"{number / 100 / 10f}k",
        _ => $"{number / 1000}k",
    };

    /// <summary>From 100000 on in the unit of ten thousand.</summary>
    public static string TenThousands(long number) => number < 100000 ? $"{number}" : $"{number / 10000}{KeywordsMgr.T("MSG_WAN")}";

    /// <summary>Amounts of a currency, up to millions: 12345 is "12.34K".</summary>
    public static string Money(long number) => number switch
    {
        < 10_000 => $"{number}",
        < 100_000 => $"{number / 10 / 100f}K",
        < 1_000_000 => $"{number / 100 / 10f}K",
        < 10_000_000 => $"{number / 1000}K",
        < 100_000_000 => $"{number / 10_000 / 100f}M",
        < 1_000_000_000 => $"{number / 100_000 / 10f}M",
        _ => $"{number / 1_000_000}M",
    };
}

namespace Velmora.Game;

/// <summary>Odds and ends that the whole client uses.</summary>
public static partial class QivHelper
{
    // What grows by less shows no increase.
    const float leastIncrease = 0.0001f;

    /// <summary>
    /// Puts numbers into a description: %t seconds, %r the rate in percent, %a %b … values
    /// in hundredths of a percent, %A %B … plain values, %% a percent sign.
    /// </summary>
    public static string FormatDescription(string desc, float seconds, float[] values, float rate, int secondPrecision,
        int percentPrecision, int valuePrecision) =>
        Fill(desc, seconds, 0, values, null, null, rate, 0, secondPrecision, percentPrecision, valuePrecision);

    /// <summary>The same with the values of the next level under %(a+1) and %(A+1).</summary>
    public static string FormatDescription(string desc, float seconds, float[] values, float[] nextValues, float rate, int secondPrecision,
        int percentPrecision, int valuePrecision) =>
        Fill(desc, seconds, 0, values, null, nextValues, rate, 0, secondPrecision, percentPrecision, valuePrecision);

    /// <summary>The same with what each number gains: 15.0(+5.0%)%.</summary>
    public static string FormatUpgradeDescription(string desc, float seconds, float[] values, float rate, float deltaSeconds,
        float[] deltaValues, float deltaRate,
        int secondPrecision, int percentPrecision, int valuePrecision) =>
        Fill(desc, seconds, deltaSeconds, values, deltaValues, null, rate, deltaRate, secondPrecision, percentPrecision, valuePrecision);

    static string Fill(string text, float seconds, float deltaSeconds, float[] values, float[]? deltas, float[]? next, float rate,
        float deltaRate, int secondDigits, int percentDigits, int valueDigits)
    {
        // No line ends between a number and its unit.
        Put("%t s", "%t\u00a0s");
        Put("%t", Number(seconds, secondDigits) + Increase(deltaSeconds, 1, secondDigits));
        Put("%r", Number(rate * 100, percentDigits) + Increase(deltaRate, 100, percentDigits));
        for (var i = 0; i < values.Length; i++)
        {
            var (small, large) = ((char)('a' + i), (char)('A' + i));
            var delta = deltas?[i] ?? 0;
            Put($"%{small}", Number(values[i] * 0.01f, percentDigits) + Increase(delta, 0.01f, percentDigits, "%"));
            if (next is not null) Put($"%({small}+1)", Number(next[i] * 0.01f, percentDigits));
            Put($"%{large}", Number(values[i], valueDigits) + Increase(delta, 1, valueDigits));
            if (next is not null) Put($"%({large}+1)", Number(next[i], valueDigits));
        }
        Put("%%", "%");
        return text;

        void Put(string code, string value) => text = text.Replace(code, value);
        static string Increase(float delta, float unit, int digits, string sign = "") =>
            delta >= leastIncrease ? $"(+{Number(delta * unit, digits)}{sign})" : "";
    }

    /// <summary>Seven digits are meant; a half is rounded away from zero, as people do.</summary>
    public static string Number(float value, int decimals) => MathF.Abs(value) < 1e27f
        ? Math.Round((decimal)value, decimals, MidpointRounding.AwayFromZero).ToString("F" + decimals)
        : value.ToString("F" + decimals);
}

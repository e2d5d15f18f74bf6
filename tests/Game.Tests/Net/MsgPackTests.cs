/*
 * Pins down the MessagePack bytes that MsgPack writes and the forms it accepts, by way of the
 * helpers Hex and Read. Values are given as JSON text and compared as text again, since that shows
 * both kind and content. The style matters when reading: Call and Bundle differ over fractions,
 * large unsigned numbers and lists that end too early.
 */
using Velmora.Engine;
using Velmora.Wire;
using Xunit;

namespace Velmora.Tests;

public sealed class MsgPackTests
{
    static string Hex(JsonValue value) => Convert.ToHexString(MsgPack.SerializeBytes(value));
    static JsonValue Read(string hex, PackStyle style = PackStyle.Call) => MsgPack.DeserializeBytes(Convert.FromHexString(hex), style);

    /// <summary>
    /// The numbers stand on both sides of each change of size: 127 is the single byte 7F, while 128
    /// needs CC and a byte. The fraction 2.5 is written as the whole number 2.
    /// </summary>
    public static TheoryData<string, string> Written => new()
    {
        { """["heart_beat", null]""", "92AA68656172745F62656174C0" },
        { "127", "7F" }, { "128", "CC80" }, { "255", "CCFF" }, { "256", "CD0100" }, { "65536", "CE00010000" },
        { "4294967295", "CEFFFFFFFF" }, { "4294967296", "CF0000000100000000" },
        { "-32", "E0" }, { "-33", "D0DF" }, { "-129", "D1FF7F" }, { "-2147483648", "D280000000" }, { "-2147483649", "D3FFFFFFFF7FFFFFFF" },
        { "2.5", "02" }, { "[true, false, {\"a\": [[]]}]", "93C3C281A1619190" },
    };

    [Theory, MemberData(nameof(Written))]
    public void ValuesTakeTheShortestForm(string json, string hex)
    {
        Assert.Equal(hex, Hex(JsonText.Read(json)));
        // 2.5 has lost its fraction in writing, so it can't come back the same.
        if (json != "2.5") Assert.Equal(JsonText.Read(json).ToString(), Read(hex).ToString());
    }

    /// <summary>
    /// Kind 0 is a text, 1 a list, 2 a map and 3 an Ext. A text of 31 fits its count into the head
    /// byte, BF, and one of 32 needs D920. An Ext moves on one step early: 255 bytes already take
    /// the two-byte count of C8, and 65,535 the four-byte count of C9.
    /// </summary>
    [Theory]
    [InlineData(0, 31, "BF"), InlineData(0, 32, "D920"), InlineData(0, 256, "DA0100"), InlineData(0, 65536, "DB00010000")]
    [InlineData(1, 15, "9F"), InlineData(1, 16, "DC0010"), InlineData(1, 65536, "DD00010000")]
    [InlineData(2, 15, "8F"), InlineData(2, 16, "DE0010")]
    [InlineData(3, 3, "C70305"), InlineData(3, 16, "D805"), InlineData(3, 254, "C7FE05"), InlineData(3, 255, "C800FF05"), InlineData(3,
        65535, "C90000FFFF05")]
    public void CountsChooseTheirHead(int kind, int count, string head)
    {
        var value = kind switch
        {
            0 => new string('x', count),
            1 => JsonValue.ListOf(Enumerable.Range(0, count).Select(i => (JsonValue)i)),
            2 => JsonText.Read("{" + string.Join(',', Enumerable.Range(0, count).Select(i => $"\"{i}\":{i}")) + "}"),
            _ => JsonValue.Live(new Ext(5, new byte[count])),
        };
        var bytes = MsgPack.SerializeBytes(value);
        // Two hex digits make a byte, so half the length of the text is the size of the head.
        Assert.Equal(head, Convert.ToHexString(bytes[..(head.Length / 2)]));
        var back = MsgPack.DeserializeBytes(bytes);
        if (kind == 3) Assert.Equal(count, back.Live<Ext>()!.Data.Length); else Assert.Equal(value.ToString(), back.ToString());
    }

    /// <summary>
    /// In the Call style a double loses its fraction toward zero (2.9 gives 2, -2.9 gives -2),
    /// 10,000,000,000 stops at 2147483647 and NaN gives 0, while a single keeps 2.5. Bundle keeps
    /// the fraction in single precision and reads CEFFFFFFFF as -1. Keys become text, bytes after
    /// the first value are ignored, and a list of three with only two entries is read as [1,2].
    /// </summary>
    [Theory]
    [InlineData("D005", "5"), InlineData("D0FB", "-5"), InlineData("CFFFFFFFFFFFFFFFFF", "-1"), InlineData("CA40200000", "2.5")]
    [InlineData("CB4007333333333333", "2"), InlineData("CBC007333333333333", "-2"), InlineData("CB4202A05F20000000",
        "2147483647"), InlineData("CB7FF8000000000000", "0")]
    [InlineData("C403616263", "\"abc\""), InlineData("8101A161", """{"1":"a"}"""), InlineData("81C301",
        """{"True":1}"""), InlineData("0102", "1"), InlineData("A1FF", "\"\uFFFD\"")]
    [InlineData("CEFFFFFFFF", "-1", PackStyle.Bundle), InlineData("CB3FB999999999999A", "0.10000000149011612",
        PackStyle.Bundle), InlineData("930102", "[1,2]", PackStyle.Bundle)]
    public void FormsOfOtherSpeakersAreRead(string hex, string json, PackStyle style = PackStyle.Call) =>
        Assert.Equal(json, Read(hex, style).ToString());

    /// <summary>
    /// All in the Call style, where the short list 930102 is an error. The message names the head
    /// in decimal (C1 is 193) and the offset after the last byte read: in 8201000100 the second key
    /// 1 repeats the first, and four bytes are gone by then. A nil key fails too.
    /// </summary>
    [Theory]
    [InlineData("930102", "Insufficien"), InlineData("A5", "Insufficien"), InlineData("", "Insufficien"), InlineData("DDFFFFFFFF",
        "Insufficien"), InlineData("DFFFFFFFFF", "Insufficien")]
    [InlineData("DBFFFFFFFF00", "Insufficien"), InlineData("C1", "code:193, offset:1."), InlineData("8201000100",
        "unknown key:1. code:130, offset:4."), InlineData("81C000", "unknown key:. code:129"), InlineData("D4FF00",
            "[ Ext ]Unknown type:255.")]
    public void WhatIsNoValueFails(string hex, string message) =>
        Assert.Contains(message, Assert.Throws<MessagePackException>(() => Read(hex)).Message);

    [Fact]
    public void NestingHasAnEnd()
    {
        // Each byte opens a list in the one before. The depth must end in an exception, because
        // .NET can't recover from a stack overflow.
        var nested = Enumerable.Repeat((byte)0x91, 100_000).ToArray();
        Assert.Throws<MessagePackException>(() => MsgPack.DeserializeBytes(nested));
        Assert.Throws<MessagePackException>(() => MsgPack.SerializeBytes(JsonValue.Live(new object())));
    }
}

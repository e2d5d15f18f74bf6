/*
 * Decodes the big-endian NTP packet in NTPData and works out delay and clock offset from its times
 * and ReceptionTimestamp. Nothing is cached: the properties read the array anew, and it holds the
 * question after Initialize and the answer once End has stored it. Read them only after
 * IsResponseValid is true, because a short answer lacks the later fields and ReceptionTimestamp is
 * set only for a valid one.
 */
using System.Buffers.Binary;
using System.Text;

namespace Velmora.Game;

// The whole answer, for whoever looks into a wrong clock.
partial class SNTPTimeClient
{
    public _LeapIndicator LeapIndicator => (_LeapIndicator)(NTPData[0] >> 6);
    public int VersionNumber => NTPData[0] >> 3 & 7;
    /// <summary>
    /// The packet counts modes from 1 and the enum from 0, so a server's 4 becomes 3, Server; 0, 6
    /// and 7 give Unknown.
    /// </summary>
    public _Mode Mode => (NTPData[0] & 7) is >= 1 and <= 5 and var mode ? (_Mode)(mode - 1) : _Mode.Unknown;
    public _Stratum Stratum => NTPData[1] switch
    {
        0 => _Stratum.Unspecified,
        1 => _Stratum.PrimaryReference,
        <= 15 => _Stratum.SecondaryReference,
        _ => _Stratum.Reserved,
    };
    /// <summary>
    /// The byte is a signed exponent of two: 6 gives 64 seconds.
    /// </summary>
    public uint PollInterval => (uint)Math.Round(Math.Pow(2, (sbyte)NTPData[2]));
    /// <summary>In milliseconds, as are all spans below.</summary>
    public double Precision => 1000 * Math.Pow(2, (sbyte)NTPData[3]);
    /// <summary>
    /// Signed 16.16 fixed point: 0x00008000 is half a second and gives 500.
    /// </summary>
    public double RootDispersion => 1000 * (BinaryPrimitives.ReadInt32BigEndian(NTPData.AsSpan(8)) / 65536d);
    public string ReferenceID =>
        Stratum is _Stratum.Unspecified or _Stratum.PrimaryReference ? Encoding.Latin1.GetString(NTPData, 12, 4) : "";

    /// <summary>Comes back as it was sent, in local time.</summary>
    public DateTime OriginateTimestamp => Date(24);
    public DateTime ReceiveTimestamp => Local(32);
    public DateTime TransmitTimestamp
    {
        get => Local(40);
        set
        {
            var milliseconds = (ulong)(value - epoch).TotalMilliseconds;
            BinaryPrimitives.WriteUInt32BigEndian(NTPData.AsSpan(40), (uint)(milliseconds / 1000));
            // The fraction counts 1/2^32 seconds, so 500 ms becomes 0x80000000; the shift needs
            // the 64 bits of the ulong.
            BinaryPrimitives.WriteUInt32BigEndian(NTPData.AsSpan(44), (uint)((milliseconds % 1000 << 32) / 1000));
        }
    }

    /// <summary>
    /// With the question sent at 0 ms, received at 60, answered at 70 and the answer in at 30, this
    /// is 60 - 40 = 20, and the offset below is (60 + 40) / 2 = 50: the server is ahead.
    /// </summary>
    public int RoundTripDelay => (int)(ReceiveTimestamp - OriginateTimestamp + (ReceptionTimestamp - TransmitTimestamp)).TotalMilliseconds;
    public int LocalClockOffset =>
        (int)((ReceiveTimestamp - OriginateTimestamp - (ReceptionTimestamp - TransmitTimestamp)).TotalMilliseconds / 2);

    DateTime Date(int offset) => epoch.AddMilliseconds(Seconds(offset) * 1000 + (Seconds(offset + 4) * 1000 >> 32));
    /// <summary>
    /// The server's times are UTC; the zone's present offset makes them comparable with the
    /// device's local ones.
    /// </summary>
    DateTime Local(int offset) => Date(offset) + World.Current.Clock.Zone.GetUtcOffset(World.Current.Clock.Utc());

    public override string ToString() => string.Concat(new (string Name, object Value)[]
    {
        ("Leap Indicator", LeapIndicator switch
        {
            _LeapIndicator.NoWarning => "No warning",
            _LeapIndicator.LastMinute61 => "Last minute has 61 seconds",
            _LeapIndicator.LastMinute59 => "Last minute has 59 seconds",
            _ => "Alarm Condition (clock not synchronized)",
        }),
        ("Version number", VersionNumber),
        ("Mode", Mode switch
        {
            _Mode.SymmetricActive => "Symmetric Active",
            _Mode.SymmetricPassive => "Symmetric Pasive",
            _ => Mode.ToString(),
        }),
        ("Stratum", Stratum switch
        {
            _Stratum.PrimaryReference => "Primary Reference",
            _Stratum.SecondaryReference => "Secondary Reference",
            _ => "Unspecified",
        }),
        ("Local time", TransmitTimestamp), ("Precision", $"{Precision} ms"), ("Poll Interval", $"{PollInterval} s"),
        ("Reference ID", ReferenceID),
        ("Root Dispersion", $"{RootDispersion} ms"), ("Round Trip Delay", $"{RoundTripDelay} ms"),
        ("Local Clock Offset", $"{LocalClockOffset} ms"),
    }.Select(line => $"{line.Name}: {line.Value}\r\n"));
}

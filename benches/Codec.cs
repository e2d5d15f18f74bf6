using MessagePack;
using MessagePack.Resolvers;
using Velmora.Engine;
using Velmora.Wire;

namespace Velmora.Bench;

static class Codec
{
    // Short runs, so that the best of them has had the machine to itself.
    const int rounds = 20, runs = 2000;

    /// <summary>A hero list, a battle reply and a login record, beside the MessagePack package on its road without types.</summary>
    [Bench("codec", "packing and unpacking what client and server send")]
    internal static void Replies()
    {
        var hero = "[9001,120345,37,4,2,3,[12,11,10,9],[[1,250],[2,180],[3,95]],[101,102]]";
        JsonValue[] replies =
        [
            JsonText.Read($"[[0],[0,[{string.Join(',', Enumerable.Repeat(hero, 60))}]]]"),
            JsonText.Read(
                "[[0],[0,[42,183400,5210034,120,1790000000,[[1,1,5210034],[5,20013,7]],[[9001,37,120345],[9002,36,99120]],0,0,[]]]]"),
            JsonText.Read("""[[0],[0,[{"cid":7,"id":10000001,"account":"tester","nick_name":"Captain Ann","level":42,"exp":183400,"golds":5210034,"credits":1200,"token":"0123456789abcdef","might":880123},1790000000,null,null,[[0,0]],"8charkey"]]]"""),
        ];
        var packed = replies.Select(reply => MsgPack.SerializeBytes(reply)).ToArray();
        var options = ContractlessStandardResolver.Options;
        var plain = packed.Select(bytes => MessagePackSerializer.Deserialize<object>(bytes, options)).ToArray();
        var buffer = new ByteBuffer(1 << 16);

        void Each(Action<int> run) { for (var i = 0; i < rounds; i++) for (var n = 0; n < packed.Length; n++) run(n); }
        var reading = Figure.Milliseconds(() => Each(n => MsgPack.DeserializeBytes(packed[n])), runs);
        var theirReading = Figure.Milliseconds(() => Each(n => MessagePackSerializer.Deserialize<object>(packed[n], options)), runs);
        var writing = Figure.Milliseconds(() => Each(n => { buffer.Cut(0); MsgPack.Write(buffer, replies[n]); }), runs);
        var theirWriting = Figure.Milliseconds(() => Each(n => MessagePackSerializer.Serialize(plain[n], options)), runs);
        Figure.AtMost("reading replies, beside the package", reading, theirReading, "ms");
        Figure.AtMost("writing replies, beside the package", writing, theirWriting, "ms");
    }

    [Bench("codec")]
    internal static void Requests()
    {
        var ciphers = new Ciphers(WireKeys.Own);
        var buffer = new ByteBuffer(1024);
        JsonValue args = [7, 4, 5, [9001, 9002, 0, 0, 0]];
        foreach (var mode in new[] { BodyMode.Xor, BodyMode.Des })
        {
            void Frame() { buffer.Cut(0); Frames.Request(buffer, ciphers, WireKeys.Own, 1234, mode, 3, "ship_levelup", args); }
            var time = Figure.Milliseconds(() => { for (var i = 0; i < 1000; i++) Frame(); });
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 1000; i++) Frame();
            var allocated = (GC.GetAllocatedBytesForCurrentThread() - before) / 1000d;
            Figure.AtMost($"framing a call, {mode}", time, 10, "µs");
            Figure.AtMost($"allocated for it besides the {buffer.Length} bytes", allocated, 24, "bytes");
        }
    }
}

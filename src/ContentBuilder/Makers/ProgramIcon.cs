namespace Velmora.ContentBuilder;

/// <summary>The sign of the window, as Windows shows it for the program's file.</summary>
static class ProgramIcon
{
    [Maker(typeof(ProgramIcon))]
    public static IEnumerable<Job> Make(Content content)
    {
        const string shapes = "symbols/symbols.txt", colours = "symbols/signs.txt";
        if (!content.Has(shapes) || !content.Has(colours)) yield break;
        yield return new("program.ico", [shapes, colours],
            () => Write(new(Symbols.Read(content.Text(shapes), shapes), content.Recipe(colours)), [16, 24, 32, 48, 64, 128, 256]));
    }

    static byte[] Write(Signs signs, int[] sizes)
    {
        var file = new MemoryStream();
        using var to = new BinaryWriter(file);
        const short icon = 1, planes = 1, bits = 32;
        to.Write((short)0);
        to.Write(icon);
        to.Write((short)sizes.Length);
        var pictures = sizes.Select(size => signs.Png("compass", size)).ToArray();
        var at = 6 + 16 * sizes.Length;
        foreach (var (size, picture) in sizes.Zip(pictures))
        {
            // A byte that overflows: 256 is written as 0.
            to.Write([(byte)size, (byte)size, 0, 0]);
            to.Write(planes);
            to.Write(bits);
            to.Write(picture.Length);
            to.Write(at);
            at += picture.Length;
        }
        foreach (var picture in pictures) to.Write(picture);
        return file.ToArray();
    }
}

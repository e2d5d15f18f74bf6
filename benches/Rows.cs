using Velmora.Engine;

namespace Velmora.Bench;

/// <summary>Lists of pages scroll as quickly with 5,000 rows as with 50.</summary>
static class Rows
{
    const int few = 50, many = 5000, frames = 60;
    static readonly (string Page, string List)[] lists =
    [
        ("pages/InventoryUIPage", "InventoryContent/Mask"), ("rank/RankUIPage", ""), ("guild/GuildMemberUIPage", "GrpMember/Mask"),
        ("pages/MailUIPage", "AnimeMidRect/MaskMail"),
        ("friend/FriendUIPage", "ImgFrame/FriendList/Mask"), ("arena/ArenaRankUIPage", ""),
    ];

    [Bench("rows", "lists with 5,000 rows, compared with 50")]
    internal static void Run()
    {
        var content = Path.Combine(Tests.RealTables.Checkout(AppContext.BaseDirectory), "content");
        using var world = new World();
        using var window = new Window(world, "Bench", offscreen: true);
        Kit.Open(Path.Combine(content, "pages/kit"), Path.Combine(content, "fonts"));
        foreach (var (page, path) in lists)
        {
            var (template, _) = PageReader.Read(page, File.ReadAllText(Path.Combine(content, "pages", page + ".xml")));
            var stage = Gallery.Open(template);
            var shown = stage.Children[0];
            var list = path.Length > 0 ? shown.Find(path)!.Get<CellList>()! : shown.Below<CellList>().First();
            // Warm: the first rows bring fonts and drawings.
            Scroll(few);
            var (before, after) = (Scroll(few), Scroll(many));
            Figure.AtMost($"{page}: a frame with {many} rows, {few}: {before:0.0}", after, before * 1.3, "ms");
            Figure.AtMost($"{page}: rows made for {many}", list.Content!.Children.Count, few, "");
            stage.DestroyNow();

            double Scroll(int rows)
            {
                list.Count = rows;
                list.Refresh();
                list.ScrollToStart();
                var area = list.Node.Get<ScrollArea>()!;
                return Figure.Milliseconds(() =>
                {
                    for (var i = 0; i < frames; i++)
                    {
                        area.Offset = new(0, i % 10 * 20);
                        world.Step(1 / 30d);
                    }
                }, runs: 3) / frames;
            }
        }
    }
}

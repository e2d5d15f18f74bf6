using System.Numerics;
using System.Runtime.InteropServices;
using SharpGLTF.Schema2;
using SkiaSharp;
using Velmora.Engine;
using Xunit;
using Camera = Velmora.Engine.Camera;
using Mesh = Velmora.Engine.Mesh;
using Node = Velmora.Engine.Node;

namespace Velmora.Tests;

public sealed class PictureTests : IDisposable
{
    readonly World world = new();
    readonly Window window;
    public PictureTests() => window = new(world, "test", offscreen: true);
    public void Dispose() { window.Dispose(); world.Dispose(); }

    SKColor At(float x, float y)
    {
        world.Step(1 / 30d);
        return Last(x, y);
    }

    SKColor Last(float x, float y)
    {
        using var picture = SKBitmap.Decode(world.Drawing.Painter.Capture());
        return picture.GetPixel((int)x, (int)y);
    }

    /// <summary>A square that faces the viewer, glowing so that no light changes its colour.</summary>
    static Mesh Wall(Vector3 colour, float half = 0.5f)
    {
        Point Corner(float x, float y) => new(new(x * half, y * half, 0), -Vector3.UnitZ, new(colour, 1), new(0, 1));
        return new([Corner(-1, -1), Corner(1, -1), Corner(-1, 1), Corner(1, 1)], [0, 1, 2, 2, 1, 3]);
    }

    static Camera Eye(float depth = 0) => new Node("camera") { LocalPosition = new(0, 0, -5) }.Add(new Camera
    {
        Depth = depth, Background = new(0, 0, 0, 1), Clear = Clear.Colour,
    });

    static CanvasTests.Square Page(Node root, SKColor colour, int order, SKRect place) =>
        new Node("page", root).Add(new CanvasTests.Square { Colour = colour, Order = order, Place = place, Fresh = new(0, 0, 1280, 720) });

    [Fact]
    public void EffectsAndFiguresStandBetweenPages()
    {
        var root = new Node("pages") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        var below = Page(root, SKColors.Blue, 7, new(400, 200, 900, 500));
        Page(root, SKColors.Red, 14, new(700, 200, 900, 500));
        var effect = new Node("effect", below.Node).Add(new Board { Size = new(200, 100), Colour = new(0, 1, 0), Order = 8 });
        Assert.Equal((SKColors.Blue, SKColors.Lime, SKColors.Red), (At(500, 360), At(600, 360), At(720, 360)));
        effect.Order = 15;
        Assert.Equal(SKColors.Lime, At(720, 360));
        effect.Order = 6;
        Assert.Equal(SKColors.Blue, At(600, 360));

        // A solid thing, such as a hero on the page.
        effect.Enabled = false;
        below.Node.Add(new Prop { SharedMesh = Wall(Vector3.UnitY, 100), Order = 8 });
        var (green, red) = (At(640, 360), At(720, 360));
        Assert.True(green.Green > 200 && green.Red < 30 && red == SKColors.Red, $"{green} {red}");
        below.Enabled = false;
        Assert.Equal(SKColors.Black, At(640, 360));
    }

    [Fact]
    public void AFarRopeIsPaleAndWhole()
    {
        Eye();
        var rope = new Node("rope").Add(new Ropes { Lines = [new(new(-1, -0.3f, 0), new(1, 0.3f, 0), 0.2f, Vector3.One)] });
        var near = At(640, 360).Red;
        rope.Node.LocalPosition = new(0, 0, 300);
        At(640, 360);
        using var picture = SKBitmap.Decode(world.Drawing.Painter.Capture());
        var columns = Enumerable.Range(638, 4).Select(x => Enumerable.Range(350, 20).Max(y => picture.GetPixel(x, y).Red)).ToArray();
        Assert.All(columns, red => Assert.InRange(red, 10, near * 2 / 3));
    }

    [Fact]
    public void APageThatIsAwaitedComesBeforeTheSceneMovesOn()
    {
        Eye();
        var wall = new Node("wall");
        wall.Add(new Prop { SharedMesh = Wall(Vector3.UnitX) });
        var root = new Node("pages") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        Page(root, SKColors.Blue, 1, new(0, 0, 100, 100));
        Assert.True(At(640, 360).Red > 200);
        wall.Active = false;
        Page(root, SKColors.Lime, 7, new(0, 0, 50, 50));
        world.Drawing.IsAwaited = true;
        Assert.True(At(640, 360).Red > 200);
        Assert.Equal((SKColors.Lime, SKColors.Blue), (Last(20, 20), Last(80, 80)));
        Assert.Equal(SKColors.Black, At(640, 360));
        Assert.Equal((SKColors.Lime, SKColors.Blue), (Last(20, 20), Last(80, 80)));

        // What has covered it until now is gone at once.
        var cover = Page(root, SKColors.Red, 20, new(0, 0, 200, 200));
        Assert.Equal(SKColors.Red, At(150, 150));
        cover.Enabled = false;
        Page(root, SKColors.White, 14, new(0, 0, 50, 50));
        world.Drawing.IsAwaited = true;
        Assert.Equal((SKColors.Black, SKColors.White), (At(150, 150), Last(20, 20)));
    }

    [Fact]
    public void CamerasDrawOverEachOtherByDepthAndLayer()
    {
        Eye();
        var near = new Node("near") { LocalPosition = new(0, 0, 0) };
        var far = new Node("far") { LocalPosition = new(0, 0, 3), Layer = 5 };
        near.Add(new Prop { SharedMesh = Wall(Vector3.UnitX) });
        far.Add(new Prop { SharedMesh = Wall(Vector3.UnitZ, 3) });
        Assert.True(At(640, 360).Red > 200);
        var second = Eye(depth: 1);
        (second.Clear, second.Mask) = (Clear.Depth, 1 << 5);
        Assert.True(At(640, 360).Blue > 200, "the second camera covers what the first one saw");
        second.Area = new(0, 0, 0.25f, 1);
        Assert.True(At(640, 360).Red > 200 && At(160, 360).Blue > 200);
        // Mirrored figures turn their triangles around.
        near.LocalScale = new(-1, 1, 1);
        Assert.True(At(640, 360).Red > 200);
    }

    /// <summary>Of a prop that names a light map, its colour and the direction of its light decide, not the sun.</summary>
    [Fact]
    public void BakedLightTakesThePlaceOfTheSun()
    {
        Velmora.Engine.Texture Map(params SKColor[] colours)
        {
            using var drawn = new SKBitmap(colours.Length * 8, 8);
            for (var x = 0; x < drawn.Width; x++) for (var y = 0; y < 8; y++) drawn.SetPixel(x, y, colours[x / 8]);
            using var file = drawn.Encode(SKEncodedImageFormat.Png, 100);
            return new(file.ToArray());
        }
        Eye();
        var wall = new Node("wall").Add(new Prop { SharedMesh = Wall(Vector3.One), LightMap = 1 });
        wall.Material.Set("_MainTex", Map(SKColors.White));
        var plain = At(640, 360);
        var light = Map(SKColors.Red, SKColors.Lime);
        wall.LightMapPlace = new(0, 0, 0.25f, 0.5f);
        world.Drawing.LightMaps = [(null, null), (light, null)];
        var red = At(640, 360);
        Assert.True(plain.Blue > 60 && red is { Red: > 240, Green: < 40, Blue: < 40 }, $"{plain}, {red}");
        wall.LightMapPlace = new(0, 0, 0.75f, 0.5f);
        Assert.True(At(640, 360) is { Red: < 40, Green: > 240 });
        // From behind the wall, which looks at the viewer.
        world.Drawing.LightMaps = [(null, null), (light, Map(new SKColor(128, 128, 255)))];
        Assert.True(At(640, 360) is { Green: < 40 });
        world.Drawing.LightMaps = [];
        Assert.Equal(plain, At(640, 360));
    }

    [Fact]
    public void APointIsSeenWhereTheCameraSaysAndFoundThereAgain()
    {
        var camera = Eye();
        camera.Node.LocalAngles = new(5, 10, 0);
        var node = new Node("buoy") { LocalPosition = new(0.8f, 0.6f, 2) };
        node.Add(new Prop { SharedMesh = Wall(Vector3.One, 0.2f) });
        var seen = camera.ToViewport(node.Position);
        Assert.InRange(seen.X, 0.3f, 0.7f);
        Assert.True(At(seen.X * 1280, (1 - seen.Y) * 720).Red > 200);
        Assert.True(Vector3.Distance(node.Position, camera.ToWorld(seen)) < 1e-3f);
        Assert.True(camera.ToViewport(new(0, 0, -9)).Z < 0);

        node.Add(new Collider { Size = new(0.4f, 0.4f, 0.1f) });
        var behind = new Node("behind") { LocalPosition = node.Position + new Vector3(0, 0, 1) };
        behind.Add(new Collider { Size = new(4, 4, 0.1f) });
        var place = new Vector2(seen.X * 1280, seen.Y * 720);
        Assert.Same(node, world.Interface.Pointer.At(place));
        Assert.Same(behind, world.Interface.Pointer.At(place + new Vector2(80, 0)));
        node.Active = false;
        Assert.Same(behind, world.Interface.Pointer.At(place));
    }

    [Fact]
    public void AnOwnMaterialChangesNobodyElse()
    {
        Eye();
        var (left, right) = (new Node("left") { LocalPosition = new(-1, 0, 0) }.Add(new Prop()),
            new Node("right") { LocalPosition = new(1, 0, 0) }.Add(new Prop()));
        left.SharedMesh = right.SharedMesh = Wall(new(0.2f, 0.2f, 0.2f));
        left.SharedMaterial = right.SharedMaterial = new();
        const float x = 1 * 720 / (2 * 5 * 0.57735f);
        left.Material.Set("_EffectColor", new Vector4(1, 0, 0, 1));
        left.Material.Set("_BeHited", 1);
        Assert.True(At(640 - x, 360).Red > At(640 + x, 360).Red + 20, $"{At(640 - x, 360)} beside {At(640 + x, 360)}");
        right.SharedMaterial.Set("_BeDead", 1);
        right.SharedMaterial.Set("_AlphaCutoff", 0);
        Assert.Equal(SKColors.Black, At(640 + x, 360));
        Assert.NotEqual(SKColors.Black, At(640 - x, 360));
        // What a shader does not know is ignored.
        left.Material.Set("_Nonsense", 3);
        Assert.Equal(0, left.Material.Number("_Nonsense"));
    }

    [Fact]
    public void AModelFileBringsItsTexture()
    {
        // Red on the left, blue on the right.
        using var halves = new SKBitmap(64, 64);
        for (var i = 0; i < 64 * 64; i++) halves.SetPixel(i % 64, i / 64, i % 64 < 32 ? SKColors.Red : SKColors.Blue);
        var file = ModelRoot.CreateModel();
        var part = file.CreateMesh("wall").CreatePrimitive();
        part.Material = file.CreateMaterial("paper");
        part.Material.InitializePBRMetallicRoughness();
        part.Material.FindChannel("BaseColor")!.Value.SetTexture(0,
            file.UseImage(new(halves.Encode(SKEncodedImageFormat.Png, 100).ToArray())));
        void Put<T>(string what, DimensionType kind, T[] values) where T : unmanaged
        {
            var bytes = MemoryMarshal.AsBytes(values.AsSpan()).ToArray();
            var accessor = file.CreateAccessor();
            accessor.SetVertexData(file.UseBufferView(bytes, 0, bytes.Length, 0, BufferMode.ARRAY_BUFFER), 0, values.Length,
                new SharpGLTF.Memory.AttributeFormat(kind));
            part.SetVertexAccessor(what, accessor);
        }
        // Files are right-handed: x runs to the left of who looks along z.
        Put("POSITION", DimensionType.VEC3,
            [new Vector3(1, -1, 0), new(-1, -1, 0), new(1, 1, 0), new(1, 1, 0), new(-1, -1, 0), new(-1, 1, 0)]);
        Put("NORMAL", DimensionType.VEC3, Enumerable.Repeat(-Vector3.UnitZ, 6).ToArray());
        Put("TEXCOORD_0", DimensionType.VEC2, [new Vector2(0, 1), new(1, 1), new(0, 0), new(0, 0), new(1, 1), new(1, 0)]);
        file.UseScene(0).CreateNode("wall").Mesh = part.LogicalParent;

        Eye();
        var wall = ModelReader.Read(file.WriteGLB().ToArray(), "wall").Copy(null).Below<Prop>().Single();
        (SKColor Left, SKColor Right) Seen() => (At(600, 360), At(680, 360));
        Assert.True(Seen() is { Left: { Red: > 90, Blue: < 30 }, Right: { Blue: > 90, Red: < 30 } }, Seen().ToString());
        wall.Material.Offset = new(0.5f, 0);
        Assert.True(Seen() is { Left: { Blue: > 90, Red: < 30 }, Right: { Red: > 90, Blue: < 30 } }, Seen().ToString());
    }

    [Fact]
    public void ATargetShowsWhatItsCameraSaw()
    {
        var target = new Target(64, 64);
        var camera = Eye();
        (camera.Target, camera.Enabled) = (target, false);
        var thing = new Node("thing") { LocalPosition = new(0, 0.8f, 0) };
        thing.Add(new Prop { SharedMesh = Wall(Vector3.UnitX) });
        Eye(depth: 1).Node.Position = new(0, 0, -105);
        new Node("screen") { LocalPosition = new(0, 0, -100) }.Add(new Board { Texture = target, Size = new(2) });
        Assert.Equal(SKColors.Black, At(640, 326));
        camera.Render();
        Assert.True(At(640, 326).Red > 200, "the upper half shows it");
        Assert.Equal(SKColors.Black, At(640, 394));
        Assert.NotNull(target.Image);
    }

    [Fact]
    public void ACameraFiltersItsPicture()
    {
        var camera = Eye();
        new Node("thing") { LocalPosition = new(-1, 0, 0) }.Add(new Prop { SharedMesh = Wall(Vector3.UnitX) });
        const float x = 1 * 720 / (2 * 5 * 0.57735f);
        camera.Mirrored = true;
        Assert.True(At(640 + x, 360).Red > 200);
        camera.Grey = 1;
        var grey = At(640 + x, 360);
        Assert.True(grey.Red > 50 && grey.Red == grey.Green && grey.Green == grey.Blue, grey.ToString());
        (camera.Grey, camera.Mirrored, camera.Blur) = (0, false, 2);
        Assert.InRange(At(640 - x - 0.5f * x - 8, 360).Red, 5, 250);
    }

    [Fact]
    public void LightSpillsOverWhatIsBrightOnTheHighestLevel()
    {
        Eye().Bloom = 1;
        var wall = new Node("lamp").Add(new Prop { SharedMesh = Wall(Vector3.One) });
        const int beside = 640 + 75, highest = 4;
        world.Platform.Device.Quality = highest;
        Assert.InRange(At(beside, 360).Red, 5, 120);
        world.Platform.Device.Quality = highest - 1;
        Assert.Equal(SKColors.Black, At(beside, 360));
        // Leather doesn't shine.
        world.Platform.Device.Quality = highest;
        wall.SharedMesh = Wall(new(0.5f, 0.3f, 0.2f));
        Assert.Equal(SKColors.Black, At(beside, 360));
    }
}

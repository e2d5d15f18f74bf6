using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Cameras of fights, made and tried without one.</summary>
public sealed class CameraToolTests : TestGame
{
    readonly ExportCamera tool;
    readonly Node root;

    public CameraToolTests()
    {
        root = new("Tool");
        new Node("bf1", root).Add(new BoxVolume { Size = new(10, 4, 20) });
        tool = new() { Enabled = false };
        root.Add(tool);
    }

    Node Put(string name, Vector3 place, Vector3 at, float fov = 30)
    {
        var node = new Node(name, root) { LocalPosition = place };
        node.LookAt(at, Vector3.UnitY);
        node.Add(new Camera { FieldOfView = fov });
        return node;
    }

    MapCameraConfig[] Exported()
    {
        tool.UpdateCameraOption();
        tool.Export();
        return World.Scenes.FindActive("SceneCameraConfig")!.Get<SceneCameraConfig>()!.cameraConfigs ?? [];
    }

    [Fact]
    public void CamerasBecomeRecordsOfTheMap()
    {
        Put("Camera1", new(12, 1.5f, 0), new(0, -0.5f, 0), fov: 60);
        // It looks along the field, and has no focus in its middle.
        Put("Camera2", new(0, 0, -20), Vector3.Zero);
        Put("Camera9", new(12, 2, 0), Vector3.Zero);
        Put("StartCamera1b", new(5, 5, 5), Vector3.Zero);
        Put("StartCamera1a", new(9, 9, 9), Vector3.Zero, fov: 44);
        var made = Assert.Single(Exported());
        Assert.Equal((1, 0, 1, true), (made.id, made.groupID, made.lockMode, made.forceField));
        Assert.Equal((60, 25, 60), (made.fov, made.minFov, made.maxFov));
        // The view meets the upright plane a little above the floor.
        Assert.Equal(new Vector3(12, 2, 0), Round(made.offset));
        Assert.Equal([new(10, 4, 20), Vector3.UnitZ, new(12, 1.5f, 0)], new[] { made.fieldSize, made.fieldForward, made.defautPosition });
        Assert.Equal([new(9, 9, 9), new(5, 5, 5)], made.startPositions!);
        Assert.Equal([44, 30], made.startFovs!);

        // The next fight on its map looks through it; what the map has for other fields stays.
        var maps = DataMgr.Instance.GetAllMaps();
        (maps[7], maps[8]) = (new() { levelname = "cove", cameraConfigs = [new() { id = 1 }, new() { id = 2 }] },
            new() { levelname = "reef" });
        tool.map = "cove";
        Assert.Equal([2, 1], Exported().Length == 1 ? maps[7].cameraConfigs!.Select(camera => camera.id) : []);
        Assert.Same(Exported()[0], maps[7].cameraConfigs![1]);
        Assert.Null(maps[8].cameraConfigs);

        // Another group stands beside it, the same one takes its place.
        tool.groupID = 3;
        tool.GetCameraOptionByName("Camera1")!.forceField = false;
        Assert.Equal(2, Exported().Length);
        Assert.Equal((2, false), (Exported().Length, Exported()[1].forceField));
        Assert.Equal("[\"0.5\", \"-2\", \"3\"]", ExportCamera.VectorArrayString(new(0.5f, -2, 3)));
    }

    static Vector3 Round(Vector3 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3), MathF.Round(v.Z, 3));

    [Fact]
    public void APreviewKeepsToItsLockAndPutsTheCameraBack()
    {
        var shown = Put("Camera1", new(12, 1.5f, 0), new(0, -0.5f, 0));
        var (angles, place) = (shown.Angles, shown.Position);
        tool.Enabled = true;
        foreach (var mode in new[] { CameraLockMode.Y, CameraLockMode.Position, CameraLockMode.All })
        {
            Frames();
            tool.GetCameraOption(1)!.lockMode = mode;
            tool.simulate = true;
            var moved = false;
            // Both angles of view, then the first two corners.
            for (var frame = 0; frame < 30 * 11; frame++)
            {
                Frames();
                Assert.Equal(place.Y, shown.Position.Y, mode == CameraLockMode.Y ? 1f : 0.001f);
                moved |= Vector3.Distance(shown.Position, place) > 2;
            }
            Assert.Equal((mode != CameraLockMode.All, mode == CameraLockMode.Y), (tool.IsSimulating, moved));
            tool.simulate = false;
            Frames();
            Assert.Equal((place, 30f, false), (shown.Position, shown.Get<Camera>()!.FieldOfView, tool.IsSimulating));
            Assert.True(Vector3.Distance(angles, shown.Angles) < 0.01f);
        }
    }

    [Fact]
    public void BoxesStayInThePicture()
    {
        var node = new Node("Emulator");
        var emulator = new BattleCameraEmulator();
        node.Add(emulator);
        Frames(2);
        // The usual place is the one at which it began.
        emulator.getCurrentCamera = true;
        var (place, lens) = (node.Position, node.Get<Camera>()!);
        lens.FieldOfView = 55;
        Frames();
        Assert.True(Vector3.Distance(place, emulator.DefaultPosition) < 0.001f);
        Assert.Equal((55f, 55f), (emulator.config.defaultFov, emulator.config.maxFov));

        emulator.simulate = true;
        var boxes = node.Parent!.Find("field")!.Children;
        var home = boxes.Select(box => box.Position).ToArray();
        foreach (var way in Enumerable.Range(0, 12))
        {
            emulator.changePosition = true;
            Frames(240);
            // Its height stays, wherever the others are; the first change is none, the last one leads home.
            Assert.Equal(place.Y, node.Position.Y, 0.01f);
            Assert.Equal(way is 0 or 11, home.SequenceEqual(boxes.Select(box => box.Position)));
        }
        foreach (var box in boxes) Assert.InRange(lens.ToViewport(box.Position).X, 0, 1);
        emulator.LockMode = CameraLockMode.All;
        Frames(240);
        Assert.True(Vector3.Distance(place, node.Position) < 0.01f);
        Assert.Equal(55, lens.FieldOfView);
        // Margins that leave nothing are no division by nothing.
        (emulator.config.leftMargin, emulator.config.rightMargin) = (0.5f, 0.5f);
        Assert.True(float.IsFinite(emulator.LocalFocus.Z));
    }
}

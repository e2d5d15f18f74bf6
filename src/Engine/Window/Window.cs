using System.Numerics;
using SDL;
using Silk.NET.OpenGL;
using SkiaSharp;
using static SDL.SDL3;

namespace Velmora.Engine;

/// <summary>
/// The window on the desktop with its OpenGL context. Offscreen it is the same without being seen, and needs no display server.
/// </summary>
public sealed unsafe class Window : IDisposable
{
    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    readonly World world;
    readonly bool unseen;
    Vector2 pointer;

    /// <summary>Opens it and draws the world in it from now on.</summary>
    /// <param name="offscreen">Also the way out when there is no display server.</param>
    public Window(World world, string title, bool offscreen = false, int width = Drawing.Width, int height = Drawing.Height)
    {
        this.world = world;
        NativeHeap.Prepare();
        // Docks, lists of windows and volume controls would call it "dotnet".
        SDL_SetAppMetadata(title, null, title);
        Start(offscreen);
        // Wanted or not.
        unseen = offscreen || SDL_GetCurrentVideoDriver() == "offscreen";
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GL_CONTEXT_PROFILE_CORE);
        // macOS gives a modern context only to those who ask for no old features.
        if (OperatingSystem.IsMacOS()) SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        // The picture is composed aside; a window with alpha would let the desktop shine through.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_ALPHA_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        if (!unseen) (width, height) = Fit(width, height);
        // Without pixels of its own density, a dense screen shows a coarse picture blown up. Hidden until its first picture, the window
        // never flashes white.
        window = SDL_CreateWindow(title, width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        if (window is not null) context = SDL_GL_CreateContext(window);
        if (context is null)
        {
            var problem = SDL_GetError();
            if (window is not null) SDL_DestroyWindow(window);
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
            throw new PlatformNotSupportedException(
                $"The game needs a graphics driver with OpenGL 3.3, and finds none. A newer driver may help. ({problem})");
        }
        // The loop of the program keeps the time.
        SDL_GL_SetSwapInterval(0);
        SDL_StartTextInput(window);
        Gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));
        var device = world.Platform.Device;
        device.Graphics = Gl.GetStringS(StringName.Renderer);
        // Two cores that have to draw, too, manage a third fewer frames with all the finery.
        if (!device.HasGraphicsChip && Environment.ProcessorCount <= 2) device.GraphicsMemory = 0;
        Measure();
        world.Drawing.Painter = new Painter(this);
        drawing = world.On(Phase.Draw, Draw);
    }

    void Draw()
    {
        var seen = !IsHidden;
        // The screen must not go dark, but only while somebody can see the game.
        if (SDL_ScreenSaverEnabled() == seen) _ = seen ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
        if (!world.Drawing.Draw(world.Rush.Held || Rests && !seen)) return;
        // Only once: whoever hides it later wants it away. Before the first page there is nothing but black.
        if (!unseen && !shown && world.Drawing.Canvases.Count > 0) shown = SDL_ShowWindow(window);
        SDL_GL_SwapWindow(window);
    }
    bool shown;

    /// <summary>Stands for it in docks, in lists of windows and beside its title.</summary>
    public Sprite? Icon
    {
        init
        {
            if (value is null) return;
            const int size = 128;
            using var sheet = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
            using var paint = new SKPaint { IsAntialias = true };
            value.Draw(sheet.Canvas, SKRect.Create(size, size), paint, 1);
            using var pixels = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
            sheet.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, 0, 0);
            var icon = SDL_CreateSurfaceFrom(size, size, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, pixels.GetPixels(), pixels.RowBytes);
            SDL_SetWindowIcon(window, icon);
            SDL_DestroySurface(icon);
        }
    }

    /// <summary>Draws nothing while nobody can see it, which saves a battery. Whoever takes pictures still wants them.</summary>
    public bool Rests { get; init; }
    /// <summary>Minimised, hidden or, where the system tells, wholly covered; then never the one that the player has turned to.</summary>
    bool IsHidden
    {
        get
        {
            // One that has not been shown yet waits for its first picture.
            if (!shown) return false;
            var now = SDL_GetWindowFlags(window);
            bool Is(SDL_WindowFlags state) => (now & state) != 0;
            return Is(SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)
                || Is(SDL_WindowFlags.SDL_WINDOW_OCCLUDED) && !Is(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);
        }
    }

    readonly IDisposable drawing;
    internal GL Gl { get; }
    /// <summary>In pixels.</summary>
    public int Width { get; private set; }
    public int Height { get; private set; }
    /// <summary>The part of the window that the picture fills, from the lower left corner; the rest is black.</summary>
    internal (int X, int Y, int Width, int Height) Frame { get; private set; }

    /// <summary>Says something in a small window of the system's own, where the game has none.</summary>
    public static void Tell(string title, string text) =>
        // On Linux a long line would leave the screen, with the button.
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text.Replace(". ", ".\n"), null);

    static void Start(bool offscreen)
    {
        // Some desktops name a driver in the environment, which a mere wish would not change.
        void Hide() => SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, "offscreen", SDL_HintPriority.SDL_HINT_OVERRIDE);
        // Windows lacks what that driver draws with. There a window that is never shown does the same.
        if (offscreen && !OperatingSystem.IsWindows()) Hide(); else SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) return;
        if (!offscreen)
        {
            Journal.Warn($"There is no screen to open a window on ({SDL_GetError()}); the game runs unseen");
            Hide();
            if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) return;
        }
        throw new PlatformNotSupportedException($"Drawing cannot start: {SDL_GetError()}");
    }

    /// <summary>As much larger as the desktop shows everything, but never larger than there is room for.</summary>
    static (int Width, int Height) Fit(int width, int height)
    {
        // The window opens in the middle and has a title, so this much stays free above it, and therefore below.
        const int title = 32;
        var screen = SDL_GetPrimaryDisplay();
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(screen, &room)) return (width, height);
        var scale = Math.Max(SDL_GetDisplayContentScale(screen), 1);
        scale = Math.Min(scale, Math.Min(room.w / (float)width, (room.h - 2 * title * scale) / height));
        return ((int)(width * scale), (int)(height * scale));
    }

    /// <summary>Takes in what the player did. Call it before each step of the world.</summary>
    public void Poll()
    {
        SDL_Event what;
        while (SDL_PollEvent(&what)) Take(what);
    }

    void Take(SDL_Event what)
    {
        switch (what.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED: world.Tell(AppEvent.Quitting); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED: world.Tell(AppEvent.FocusGained); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                // What is held down now is let go elsewhere, and nobody may tell of it.
                foreach (var finger in (int[])[0, 1]) world.Input.Post(new InputEvent.Touch(TouchKind.Up, new(-1), finger));
                world.Tell(AppEvent.FocusLost);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED: world.Tell(AppEvent.Paused); break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED: world.Tell(AppEvent.Resumed); break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED: Measure(); break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION: Touch(TouchKind.Move, what.motion.x, what.motion.y, 0); break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                if (what.button.button is not (1 or 3)) break;
                Touch(what.button.down ? TouchKind.Down : TouchKind.Up, what.button.x, what.button.y, what.button.button == 1 ? 0 : 1);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL: world.Input.Post(new InputEvent.Wheel(pointer, what.wheel.y, what.wheel.x)); break;
            // Letters go on while they are held. What leaves a page or sends a text does so once.
            case SDL_EventType.SDL_EVENT_KEY_DOWN when what.key.repeat && KeyOf(what.key.key) is Key.Escape or Key.Enter: break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                var held = what.key.mod;
                var command = (held & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI)) != 0;
                var shift = (held & SDL_Keymod.SDL_KMOD_SHIFT) != 0;
                world.Input.Post(new InputEvent.Press(KeyOf(what.key.key), what.key.down, shift, command));
                // What was copied elsewhere is typed at once. Ctrl and Alt together stand for AltGr, which writes letters.
                if (what.key.down && command && (held & SDL_Keymod.SDL_KMOD_ALT) == 0 && what.key.key == SDL_Keycode.SDLK_V
                    && SDL_GetClipboardText() is { Length: > 0 } copied)
                    world.Input.Post(new InputEvent.Typed(copied));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                if (what.text.GetText() is { Length: > 0 } text) world.Input.Post(new InputEvent.Typed(text));
                break;
        }
    }

    void Touch(TouchKind kind, float x, float y, int finger)
    {
        // The mouse speaks in window points, the picture is measured in pixels.
        var density = SDL_GetWindowPixelDensity(window);
        pointer = new((x * density - Frame.X) * Drawing.Width / Frame.Width,
            (Height - y * density - Frame.Y) * Drawing.Height / Frame.Height);
        world.Input.Post(new InputEvent.Touch(kind, pointer, finger));
    }

    static Key KeyOf(SDL_Keycode code) => code switch
    {
        >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(code - SDL_Keycode.SDLK_A),
        SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK => Key.Escape,
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
        SDL_Keycode.SDLK_TAB => Key.Tab,
        SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
        SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_LEFT => Key.Left,
        SDL_Keycode.SDLK_RIGHT => Key.Right,
        SDL_Keycode.SDLK_UP => Key.Up,
        SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_HOME => Key.Home,
        SDL_Keycode.SDLK_END => Key.End,
        SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
        SDL_Keycode.SDLK_SPACE => Key.Space,
        SDL_Keycode.SDLK_KP_MULTIPLY => Key.PadTimes,
        SDL_Keycode.SDLK_KP_MINUS => Key.PadMinus,
        SDL_Keycode.SDLK_KP_PLUS => Key.PadPlus,
        _ => Key.Other,
    };

    void Measure()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
        var scale = Math.Min(Width / (float)Drawing.Width, Height / (float)Drawing.Height);
        var (w, h) = (Math.Max((int)MathF.Round(Drawing.Width * scale), 1), Math.Max((int)MathF.Round(Drawing.Height * scale), 1));
        Frame = ((Width - w) / 2, (Height - h) / 2, w, h);
        (world.Platform.Device.Width, world.Platform.Device.Height) = (w, h);
    }

    public void Dispose()
    {
        drawing.Dispose();
        world.Drawing.Painter.Dispose();
        world.Drawing.Painter = Drawing.Nobody;
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}

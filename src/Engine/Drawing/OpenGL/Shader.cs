using System.Numerics;
using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>
/// A pair of shaders with its inputs by name. It is compiled when it is first used: many never are, and a driver keeps a megabyte
/// and more for each.
/// </summary>
sealed unsafe class Shader(GL gl, string vertex, string fragment, params string[] options) : IDisposable
{
    /// <summary>One triangle over the whole picture; "spot" runs over it from 0 to 1.</summary>
    public const string WholePicture = """
        out vec2 spot;
        void main()
        {
            spot = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
            gl_Position = vec4(spot * 2.0 - 1.0, 0.0, 1.0);
        }
        """;

    static readonly List<Shader> compiled = [];
    uint id;
    readonly Dictionary<string, int> places = [];

    public void Use()
    {
        if (id == 0) Make();
        gl.UseProgram(id);
    }

    /// <summary>
    /// Lets go of what only compiling needs: 6 megabytes in a driver without a chip. The next compilation brings it back.
    /// </summary>
    public static void Rest(GL gl)
    {
        // Part of OpenGL since 4.1, and of nearly every driver.
        if (gl.Context.TryGetProcAddress("glReleaseShaderCompiler", out _)) gl.ReleaseShaderCompiler();
    }

    /// <summary>Each is compiled again when it is next used.</summary>
    public static void ForgetAll() { foreach (var shader in compiled.ToArray()) shader.Dispose(); }

    void Make()
    {
        compiled.Add(this);
        id = gl.CreateProgram();
        var header = "#version 330 core\n" + string.Concat(options.Select(option => $"#define {option}\n"));
        uint[] parts = [Compile(ShaderType.VertexShader, header + vertex), Compile(ShaderType.FragmentShader, header + fragment)];
        foreach (var part in parts) gl.AttachShader(id, part);
        gl.LinkProgram(id);
        if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0) throw Refused(gl.GetProgramInfoLog(id));
        // Only what is no longer attached is let go.
        foreach (var part in parts) { gl.DetachShader(id, part); gl.DeleteShader(part); }
    }

    public void Set(string name, int value) => gl.Uniform1(Place(name), value);
    public void Set(string name, int a, int b, int c, int d) => gl.Uniform4(Place(name), a, b, c, d);
    public void Set(string name, float value) => gl.Uniform1(Place(name), value);
    public void Set(string name, Vector2 value) => gl.Uniform2(Place(name), value);
    public void Set(string name, Vector3 value) => gl.Uniform3(Place(name), value);
    public void Set(string name, Vector4 value) => gl.Uniform4(Place(name), value);
    public void Set(string name, Matrix4x4 value) => gl.UniformMatrix4(Place(name), 1, false, (float*)&value);

    int Place(string name) => places.TryGetValue(name, out var place) ? place : places[name] = gl.GetUniformLocation(id, name);

    uint Compile(ShaderType type, string source)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        return gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0 ? shader
            : throw Refused(gl.GetShaderInfoLog(shader));
    }

    static PlatformNotSupportedException Refused(string why) => new($"The graphics driver cannot draw this game: {why.Trim()}");

    public void Dispose()
    {
        gl.DeleteProgram(id);
        id = 0;
        places.Clear();
        compiled.Remove(this);
    }
}

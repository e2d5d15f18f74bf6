/*
 * Binds the C interface of Lua 5.4, which works through a stack: callers push values, call a
 * function that takes them by place, then read or drop what it leaves. Places count from 1 at the
 * bottom or from -1 at the top. The first group of imports skips the switch of the garbage
 * collector, so a function may join it only if it is short and never comes back into C#. Whatever
 * may allocate, run a script or raise an error belongs in the second group, since the allocator
 * given to lua_newstate is itself C# code.
 */
using System.Runtime.InteropServices;

namespace Velmora.Engine;

/// <summary>
/// The functions of the native Lua library that the runtime uses. Those that neither allocate nor run scripts skip the
/// switch between managed and native code, which is most of the cost of a call.
/// </summary>
static unsafe class Native
{
    const string library = "lua54";

    /// <summary>
    /// Stands for the registry table wherever a stack place is expected. The number is compiled
    /// into the native library, so both must agree.
    /// </summary>
    public const int Registry = -1001000;
    /// <summary>
    /// A mask for lua_sethook: the hook runs each time the given count of instructions has passed.
    /// </summary>
    public const int CountHook = 8;
    /// <summary>Functions that Lua calls by address, never through C#.</summary>
    public static readonly nint RaiseError =
        NativeLibrary.GetExport(NativeLibrary.Load(library, typeof(Native).Assembly, null), "luaL_error");

    /// <summary>
    /// The captured values of the running native function lie just below the registry: Upvalue(1)
    /// is -1001001.
    /// </summary>
    public static int Upvalue(int index) => Registry - index;

    [DllImport(library), SuppressGCTransition] public static extern int lua_gettop(nint state);
    [DllImport(library), SuppressGCTransition] public static extern void lua_settop(nint state, int index);
    /// <summary>
    /// Turns the part from index to the top by count places towards the top: a, b, c with index -3
    /// and count 1 becomes c, a, b.
    /// </summary>
    [DllImport(library), SuppressGCTransition] public static extern void lua_rotate(nint state, int index, int count);
    [DllImport(library), SuppressGCTransition] public static extern void lua_pushvalue(nint state, int index);
    [DllImport(library), SuppressGCTransition] public static extern void lua_pushnil(nint state);
    [DllImport(library), SuppressGCTransition] public static extern void lua_pushboolean(nint state, int value);
    [DllImport(library), SuppressGCTransition] public static extern void lua_pushinteger(nint state, long value);
    [DllImport(library), SuppressGCTransition] public static extern void lua_pushnumber(nint state, double value);
    [DllImport(library), SuppressGCTransition] public static extern void lua_pushlightuserdata(nint state, nint value);
    /// <summary>
    /// Callers compare the result by order, as in "&lt;= Nil" for nil or left out, so the numbers
    /// of LuaKind must stay those of the library.
    /// </summary>
    [DllImport(library), SuppressGCTransition] public static extern LuaKind lua_type(nint state, int index);
    [DllImport(library), SuppressGCTransition] public static extern int lua_isinteger(nint state, int index);
    /// <summary>
    /// Also converts floats without a fraction and texts that hold such a number; fits tells a real
    /// 0 from a failure and may be null.
    /// </summary>
    [DllImport(library), SuppressGCTransition] public static extern long lua_tointegerx(nint state, int index, int* fits);
    [DllImport(library), SuppressGCTransition] public static extern double lua_tonumberx(nint state, int index, int* fits);
    [DllImport(library), SuppressGCTransition] public static extern int lua_toboolean(nint state, int index);
    [DllImport(library), SuppressGCTransition] public static extern nint lua_touserdata(nint state, int index);
    [DllImport(library), SuppressGCTransition] public static extern nint lua_tothread(nint state, int index);
    [DllImport(library), SuppressGCTransition] public static extern nint lua_topointer(nint state, int index);
    [DllImport(library), SuppressGCTransition] public static extern ulong lua_rawlen(nint state, int index);
    [DllImport(library), SuppressGCTransition] public static extern LuaKind lua_rawget(nint state, int table);
    [DllImport(library), SuppressGCTransition] public static extern LuaKind lua_rawgeti(nint state, int table, long index);
    /// <summary>
    /// Pushes the metatable only when it returns nonzero; otherwise there is nothing to pop.
    /// </summary>
    [DllImport(library), SuppressGCTransition] public static extern int lua_getmetatable(nint state, int index);

    [DllImport(library)]
    public static extern nint lua_newstate(delegate* unmanaged[Cdecl]<nint, nint, nuint, nuint, nint> allocate, nint data);
    [DllImport(library)] public static extern void lua_close(nint state);
    [DllImport(library)] public static extern void luaL_openlibs(nint state);
    /// <summary>
    /// Pushes the compiled function and returns 0, or pushes a message and returns an error code.
    /// The length bounds the text, while name and mode must end in a zero byte.
    /// </summary>
    [DllImport(library)] public static extern int luaL_loadbufferx(nint state, byte* text, nuint length, byte* name, byte* mode);
    /// <summary>
    /// Takes the function and its arguments off the stack. 0 means that the results are there,
    /// anything else that a single error value is.
    /// </summary>
    [DllImport(library)]
    public static extern int lua_pcallk(nint state, int arguments, int results, int handler, nint context, nint continuation);
    /// <summary>
    /// Returns 0 when the stack can't grow. Needed before pushing in nested or long work, as pushes
    /// do not check for room.
    /// </summary>
    [DllImport(library)] public static extern int lua_checkstack(nint state, int count);
    /// <summary>
    /// Replaces the key on top by the next key and its value; at the end it pops the key, pushes
    /// nothing and returns 0.
    /// </summary>
    [DllImport(library)] public static extern int lua_next(nint state, int table);
    /// <summary>
    /// Turns a number into text in its stack slot, which would confuse lua_next if done to its key.
    /// </summary>
    [DllImport(library)] public static extern byte* lua_tolstring(nint state, int index, nuint* length);
    [DllImport(library)] public static extern byte* lua_pushlstring(nint state, byte* text, nuint length);
    [DllImport(library)]
    public static extern void lua_pushcclosure(nint state, delegate* unmanaged[Cdecl]<nint, int> function, int upvalues);
    [DllImport(library)] public static extern void lua_createtable(nint state, int items, int fields);
    [DllImport(library)] public static extern void lua_rawset(nint state, int table);
    [DllImport(library)] public static extern void lua_rawseti(nint state, int table, long index);
    [DllImport(library)] public static extern nint lua_newuserdatauv(nint state, nuint size, int values);
    [DllImport(library)] public static extern int lua_setmetatable(nint state, int index);
    [DllImport(library)] public static extern int luaL_ref(nint state, int table);
    [DllImport(library)] public static extern void luaL_unref(nint state, int table, int reference);
    [DllImport(library)] public static extern void lua_sethook(nint state, nint hook, int mask, int count);
    [DllImport(library)] public static extern int lua_gc(nint state, int what);
}

/// <summary>What a Lua value is.</summary>
enum LuaKind { Missing = -1, Nil, Bool, Pointer, Number, Text, Table, Function, Object, Thread }

namespace Velmora.Tests;

partial class Sailor
{
    private static partial byte[] Key => FrameTests.ServerKey.Public;
}

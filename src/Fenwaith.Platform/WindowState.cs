namespace Fenwaith.Platform;

/// <summary>What the game has to know about its window.</summary>
/// <param name="Size">In pixels. A minimised window keeps the size that it had before.</param>
internal readonly record struct WindowState(bool HasFocus, bool IsMinimised, (int Width, int Height) Size)
{
    public static WindowState Read(in WindowState previousState)
    {
        var isMinimised = Raylib.IsWindowMinimized();
        var currentSize = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        return new(Raylib.IsWindowFocused(), isMinimised, isMinimised ? previousState.Size : currentSize);
    }
}

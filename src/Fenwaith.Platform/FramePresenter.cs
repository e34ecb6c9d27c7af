namespace Fenwaith.Platform;

/// <summary>Shows finished frames. Each is only presented when the next one starts, so it can be saved until then.</summary>
/// <param name="pollInput">Polls input, so that none is lost while the driver is drawing.</param>
internal sealed class FramePresenter(bool hasGraphicsCard, bool isWindowTransparent, Action pollInput)
{
    private bool _hasFrame;

    /// <summary>Starts to draw a frame, which is shown by the next call of <see cref="Present"/>.</summary>
    public void BeginFrame()
    {
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        _hasFrame = true;
    }

    /// <summary>Presents the last frame. raylib's own function for this would also save a screenshot whenever F12 is pressed.</summary>
    public void Present()
    {
        if (!_hasFrame) return;
        _hasFrame = false;
        Rlgl.DrawRenderBatchActive();
        if (isWindowTransparent) MakeFrameOpaque();
        PollInputUntilDrawn();
        Raylib.SwapScreenBuffer();
    }

    /// <summary>Makes all pixels opaque. Their alpha channel, which the scene uses for shadows, could confuse the desktop.</summary>
    private static void MakeFrameOpaque()
    {
        Rlgl.ColorMask(false, false, false, true);
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        Rlgl.ColorMask(true, true, true, true);
    }

    /// <summary>Polls input until the driver has finished the frame, which takes most of the time if there is no graphics card.</summary>
    private void PollInputUntilDrawn()
    {
        pollInput();
        if (!hasGraphicsCard) OpenGl.WaitUntilDrawn(pollInput);
    }

    public unsafe byte[] TakeScreenshot()
    {
        if (!_hasFrame) return [];
        var image = Raylib.LoadImageFromScreen();
        var size = 0;
        byte* bytes;
        fixed (byte* fileType = ".png"u8) bytes = Raylib.ExportImageToMemory(image, (sbyte*)fileType, &size);
        try { return bytes == null ? [] : new ReadOnlySpan<byte>(bytes, size).ToArray(); }
        finally
        {
            Raylib.MemFree(bytes);
            Raylib.UnloadImage(image);
        }
    }
}

namespace Fenwaith.Platform;

/// <summary>OpenGL functions that raylib loads but doesn't expose, and numbers of data types. Needs a window.</summary>
internal static unsafe class OpenGl
{
    public const int SignedByte = 0x1400, UnsignedByte = 0x1401, Float = 0x1406;

    private const int VendorNameId = 0x1F00, RendererNameId = 0x1F01;

    private static readonly delegate* unmanaged<int, int, nint> _fenceSync =
        (delegate* unmanaged<int, int, nint>)LoadFunction("glFenceSync");
    private static readonly delegate* unmanaged<nint, int, ulong, int> _clientWaitSync =
        (delegate* unmanaged<nint, int, ulong, int>)LoadFunction("glClientWaitSync");
    private static readonly delegate* unmanaged<nint, void> _deleteSync =
        (delegate* unmanaged<nint, void>)LoadFunction("glDeleteSync");
    private static readonly delegate* unmanaged<void> _flush =
        (delegate* unmanaged<void>)LoadFunction("glFlush");

    public static string VendorName => GetString(VendorNameId);
    public static string RendererName => GetString(RendererNameId);

    private static string GetString(int nameId)
    {
        var getString = (delegate* unmanaged<int, nint>)LoadFunction("glGetString");
        return getString == null ? "" : Marshal.PtrToStringUTF8(getString(nameId)) ?? "";
    }

    /// <summary>Tells shaders where an attribute is in the current buffer's vertices. Bytes become fractions.</summary>
    /// <param name="attribute">The attribute's location in the shaders.</param>
    public static void DescribeAttribute(uint attribute, int valueCount, int type, int vertexBytes, int offset)
    {
        Rlgl.SetVertexAttribute(attribute, valueCount, type, normalized: type != Float, vertexBytes, offset);
        Rlgl.EnableVertexAttribute(attribute);
    }

    /// <summary>Uploads an image with four bytes per pixel: red, green, blue and opacity.</summary>
    public static Texture2D LoadTexture(byte[] pixels, int width, int height)
    {
        const PixelFormat format = PixelFormat.UncompressedR8G8B8A8;
        fixed (byte* data = pixels)
            return Raylib.LoadTextureFromImage(new() { Data = data, Width = width, Height = height, Mipmaps = 1, Format = format });
    }

    public static void Flush()
    {
        if (_flush != null) _flush();
    }

    /// <summary>Waits until everything that has been submitted so far is drawn, if the driver supports that.</summary>
    /// <param name="continueWaiting">Called every ten milliseconds.</param>
    public static void WaitUntilDrawn(Action continueWaiting)
    {
        const int commandsComplete = 0x9117, flushCommands = 1, timeoutExpired = 0x911B;
        const ulong timeoutNanoseconds = 10_000_000;
        if (_fenceSync == null) return;
        var fence = _fenceSync(commandsComplete, 0);
        if (fence == 0) return;
        while (_clientWaitSync(fence, flushCommands, timeoutNanoseconds) == timeoutExpired) continueWaiting();
        _deleteSync(fence);
    }

    /// <summary>Returns the address of a function, or 0 if it's missing. raylib exports variables that contain these addresses.</summary>
    private static nint LoadFunction(string name)
    {
        if (!NativeLibrary.TryLoad("raylib", typeof(Raylib).Assembly, searchPath: null, out var library)) return 0;
        return NativeLibrary.TryGetExport(library, "glad_" + name, out var address) ? *(nint*)address : 0;
    }
}

using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>Meshes and textures on the graphics card. They are deleted if they haven't been drawn for several seconds.</summary>
internal sealed unsafe class GpuCache
{
    private const int FramesKept = 900;

    private sealed class GpuTexture
    {
        public uint Texture;
        public long LastUsedFrame;
    }

    private readonly Dictionary<Mesh, GpuMesh> _meshes = [];
    private readonly Dictionary<Picture, GpuTexture> _pictures = [];
    private readonly List<object> _old = [];
    private long _frame;

    public GpuMesh Get(Mesh mesh)
    {
        if (!_meshes.TryGetValue(mesh, out var known)) _meshes[mesh] = known = new GpuMesh(mesh);
        known.LastUsedFrame = _frame;
        known.Refresh();
        return known;
    }

    public uint Get(Picture picture)
    {
        if (!_pictures.TryGetValue(picture, out var known)) _pictures[picture] = known = new() { Texture = Upload(picture) };
        known.LastUsedFrame = _frame;
        return known.Texture;
    }

    private static uint Upload(Picture picture)
    {
        fixed (byte* pixels = picture.Pixels)
        {
            var texture = Raylib.LoadTextureFromImage(new()
            {
                Data = pixels,
                Width = picture.Width,
                Height = picture.Height,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8,
            });
            Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
            Raylib.SetTextureWrap(texture, TextureWrap.Clamp);
            return texture.Id;
        }
    }

    public void NextFrame()
    {
        if (++_frame % 300 != 0) return;
        foreach (var (mesh, onCard) in _meshes)
            if (_frame - onCard.LastUsedFrame > FramesKept) _old.Add(mesh);
        foreach (var (picture, onCard) in _pictures)
            if (_frame - onCard.LastUsedFrame > FramesKept) _old.Add(picture);
        foreach (var thing in _old)
        {
            if (thing is Mesh mesh && _meshes.Remove(mesh, out var meshOnCard)) meshOnCard.Unload();
            if (thing is Picture picture && _pictures.Remove(picture, out var pictureOnCard)) Rlgl.UnloadTexture(pictureOnCard.Texture);
        }
        _old.Clear();
    }
}

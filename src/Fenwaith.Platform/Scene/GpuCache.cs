using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>Meshes and textures on the graphics card. They are deleted if they haven't been drawn for several seconds.</summary>
internal sealed unsafe class GpuCache
{
    private const int MaxUnusedFrames = 900;

    private sealed class GpuTexture
    {
        public uint TextureId;
        public long LastUsedFrame;
    }

    private readonly Dictionary<Mesh, GpuMesh> _meshes = [];
    private readonly Dictionary<Picture, GpuTexture> _textures = [];
    private readonly List<object> _unusedResources = [];
    private long _frameNumber;

    public GpuMesh Get(Mesh mesh)
    {
        if (!_meshes.TryGetValue(mesh, out var cachedResource)) _meshes[mesh] = cachedResource = new GpuMesh(mesh);
        cachedResource.LastUsedFrame = _frameNumber;
        cachedResource.Refresh();
        return cachedResource;
    }

    public uint Get(Picture image)
    {
        if (!_textures.TryGetValue(image, out var cachedResource))
            _textures[image] = cachedResource = new() { TextureId = UploadTexture(image) };
        cachedResource.LastUsedFrame = _frameNumber;
        return cachedResource.TextureId;
    }

    private static uint UploadTexture(Picture image)
    {
        fixed (byte* pixels = image.Pixels)
        {
            var texture = Raylib.LoadTextureFromImage(new()
            {
                Data = pixels,
                Width = image.Width,
                Height = image.Height,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8,
            });
            Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
            Raylib.SetTextureWrap(texture, TextureWrap.Clamp);
            return texture.Id;
        }
    }

    public void BeginFrame()
    {
        if (++_frameNumber % 300 != 0) return;
        foreach (var (mesh, uploaded) in _meshes)
            if (_frameNumber - uploaded.LastUsedFrame > MaxUnusedFrames) _unusedResources.Add(mesh);
        foreach (var (image, uploaded) in _textures)
            if (_frameNumber - uploaded.LastUsedFrame > MaxUnusedFrames) _unusedResources.Add(image);
        foreach (var resource in _unusedResources)
        {
            if (resource is Mesh mesh && _meshes.Remove(mesh, out var gpuMesh)) gpuMesh.Unload();
            if (resource is Picture image && _textures.Remove(image, out var gpuTexture)) Rlgl.UnloadTexture(gpuTexture.TextureId);
        }
        _unusedResources.Clear();
    }
}

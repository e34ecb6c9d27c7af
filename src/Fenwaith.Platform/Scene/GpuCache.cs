namespace Fenwaith.Platform;

/// <summary>Meshes and textures on the graphics card. They are deleted if they haven't been drawn for several seconds.</summary>
internal sealed unsafe class GpuCache
{
    /// <summary>Frames after which an unused mesh or texture is deleted: 15 seconds at 60 frames per second.</summary>
    private const int MaxUnusedFrames = 900;

    /// <summary>Number of frames between two searches for unused meshes and textures.</summary>
    private const int CleanUpFrames = 300;

    private readonly ResourceCache<Mesh, GpuMesh> _meshes = new(static mesh => new(mesh), static mesh => mesh.Unload());
    private readonly ResourceCache<Picture, uint> _textures = new(UploadTexture, Rlgl.UnloadTexture);
    private long _frameNumber;

    public GpuMesh Get(Mesh mesh)
    {
        var gpuMesh = _meshes.Get(mesh, _frameNumber);
        gpuMesh.UploadChanges();
        return gpuMesh;
    }

    public uint Get(Picture picture) => _textures.Get(picture, _frameNumber);

    public void BeginFrame()
    {
        _frameNumber++;
        if (_frameNumber % CleanUpFrames != 0) return;
        _meshes.DeleteUnusedSince(_frameNumber - MaxUnusedFrames);
        _textures.DeleteUnusedSince(_frameNumber - MaxUnusedFrames);
    }

    private static uint UploadTexture(Picture picture)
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
}

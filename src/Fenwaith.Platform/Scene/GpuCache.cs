namespace Fenwaith.Platform;

/// <summary>Meshes and textures on the graphics card. They are deleted if they haven't been drawn for several seconds.</summary>
internal sealed class GpuCache
{
    /// <summary>Frames after which an unused mesh or texture is deleted: 15 seconds at 60 frames per second.</summary>
    private const int MaxUnusedFrames = 900;
    private const int CleanUpFrames = 300; // number of frames between two searches for unused meshes and textures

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
        var texture = OpenGl.LoadTexture(picture.Pixels, picture.Width, picture.Height);
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(texture, TextureWrap.Clamp);
        return texture.Id;
    }
}

/// <summary>Resources on the graphics card, by the object from which they were created. They are created on first use.</summary>
internal sealed class ResourceCache<TSource, T>(Func<TSource, T> create, Action<T> delete) where TSource : class
{
    private sealed class Entry(T resource)
    {
        public T Resource { get; } = resource;
        public long LastUsedFrame { get; set; }
    }

    private readonly Dictionary<TSource, Entry> _entries = [];
    private readonly List<TSource> _unusedSources = [];

    public T Get(TSource source, long frame)
    {
        if (!_entries.TryGetValue(source, out var entry)) _entries[source] = entry = new(create(source));
        entry.LastUsedFrame = frame;
        return entry.Resource;
    }

    public void DeleteUnusedSince(long frame)
    {
        foreach (var (source, entry) in _entries)
            if (entry.LastUsedFrame < frame) _unusedSources.Add(source);
        foreach (var source in _unusedSources)
            if (_entries.Remove(source, out var entry)) delete(entry.Resource);
        _unusedSources.Clear();
    }
}

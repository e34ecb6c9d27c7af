namespace Fenwaith.Platform;

/// <summary>Sends the meshes and textures of the next scene to the graphics card, a few in each frame.</summary>
internal sealed class SceneUploader(GpuCache gpuCache)
{
    private const double MaxSecondsPerFrame = 0.006;

    private readonly List<Model> _models = [];
    private readonly List<Image> _images = [];
    private Node? _scene;

    public bool UploadNextPart(Node scene)
    {
        if (scene != _scene) BeginScene(scene);
        var deadline = Raylib.GetTime() + MaxSecondsPerFrame;
        while (Raylib.GetTime() < deadline)
        {
            if (_models.Count > 0) Upload(TakeLast(_models));
            else if (_images.Count == 0) return true;
            else if (TakeLast(_images).Picture is { } image) gpuCache.Get(image);
        }
        return false;
    }

    private void BeginScene(Node scene)
    {
        _scene = scene;
        _models.Clear();
        _images.Clear();
        scene.GetBelow(_models);
        scene.GetBelow(_images);
    }

    private static T TakeLast<T>(List<T> list)
    {
        var last = list[^1];
        list.RemoveAt(list.Count - 1);
        return last;
    }

    private void Upload(Model model)
    {
        if (model.Mesh != null) gpuCache.Get(model.Mesh);
        foreach (var (_, mesh) in model.Lods) gpuCache.Get(mesh);
        foreach (var material in model.Materials)
            if (material.GetPicture("_MainTex") is { } image) gpuCache.Get(image);
    }
}

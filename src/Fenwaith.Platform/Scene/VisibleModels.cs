namespace Fenwaith.Platform;

/// <summary>A model that the camera sees, with one of its materials. It is drawn once for each.</summary>
/// <param name="Mesh">The model's mesh or, far from the camera, a simpler version of it.</param>
internal readonly record struct VisibleModel(Model Model, Mesh Mesh, Material Material, float Distance);

/// <summary>The models that a camera sees, sorted by the way they are drawn.</summary>
internal sealed class VisibleModels
{
    private static readonly Comparison<VisibleModel> _nearestFirst = static (a, b) => a.Distance.CompareTo(b.Distance);
    private static readonly Comparison<VisibleModel> _farthestFirst = static (a, b) => b.Distance.CompareTo(a.Distance);
    private static readonly Material _defaultMaterial = new(MaterialKind.Solid, Color.White);

    public List<VisibleModel> Solid { get; } = [];
    public List<VisibleModel> Outlines { get; } = [];
    public List<VisibleModel> Ground { get; } = [];
    public List<VisibleModel> Transparent { get; } = [];

    /// <summary>Models that are see-through as a whole, because they are just appearing or disappearing.</summary>
    public List<VisibleModel> SeeThrough { get; } = [];

    public void Collect(Stage stage, in View view)
    {
        Solid.Clear();
        Outlines.Clear();
        Ground.Clear();
        Transparent.Clear();
        SeeThrough.Clear();
        foreach (var model in stage.Models)
        {
            if (model.Mesh == null || !view.ShowsLayerOf(model)) continue;
            var (min, max) = GetBoundingBox(model);
            var distance = Vector3.Distance(Vector3.Clamp(view.Eye, min, max), view.Eye);
            if (distance <= model.DrawDistance && view.IsBoxVisible(min, max)) Add(model, distance, view.LodFactor);
        }
        Solid.Sort(_nearestFirst); // nearest first, so that pixels hidden behind them are skipped
        Ground.Sort(_nearestFirst);
        Transparent.Sort(_farthestFirst);
    }

    private void Add(Model model, float distance, float lodFactor)
    {
        var mesh = ChooseMesh(model, distance, lodFactor);
        if (model.Materials.Count == 0) Solid.Add(new(model, mesh, _defaultMaterial, distance));
        foreach (var material in model.Materials)
            GetList(material.Kind, isSeeThrough: model.Opacity < 1)?.Add(new(model, mesh, material, distance));
    }

    private static Mesh ChooseMesh(Model model, float distance, float lodFactor)
    {
        // Keep the ground detailed up to a greater distance than other models, or roads would look blurred.
        var isGround = model.Materials is [{ Kind: MaterialKind.Ground }, ..];
        var scaledDistance = distance * (isGround ? MathF.Sqrt(lodFactor) : lodFactor);
        var mesh = model.Mesh!;
        for (var i = 0; i < model.Lods.Count; i++)
        {
            if (scaledDistance <= model.Lods[i].MinDistance) break;
            mesh = model.Lods[i].Mesh;
        }
        return mesh;
    }

    private List<VisibleModel>? GetList(MaterialKind kind, bool isSeeThrough) => kind switch
    {
        MaterialKind.Solid => isSeeThrough ? SeeThrough : Solid,
        MaterialKind.Ground => Ground,
        MaterialKind.Outline => isSeeThrough ? null : Outlines, // its hidden lines would show through the model
        _ => Transparent,
    };

    private static (Vector3 Min, Vector3 Max) GetBoundingBox(Model model)
    {
        if (model.Joints != null) return EstimateJointedBox(model);
        var (min, max) = model.Mesh!.BoundingBox;
        var matrix = model.Node.Matrix;
        if (matrix.IsIdentity) return (min, max);
        var centre = Vector3.Transform((min + max) / 2, matrix);
        var halfSize = (max - min) / 2;
        // Each axis of the box, however it is turned, adds to its extent along all axes of the world.
        var worldHalfSize = Vector3.Abs(new Vector3(matrix.M11, matrix.M12, matrix.M13)) * halfSize.X
            + Vector3.Abs(new Vector3(matrix.M21, matrix.M22, matrix.M23)) * halfSize.Y
            + Vector3.Abs(new Vector3(matrix.M31, matrix.M32, matrix.M33)) * halfSize.Z;
        return (centre - worldHalfSize, centre + worldHalfSize);
    }

    /// <summary>Returns a box around a model with joints that is large enough for their movements.</summary>
    private static (Vector3 Min, Vector3 Max) EstimateJointedBox(Model model)
    {
        const float movementFactor = 1.5f;
        var (min, max) = model.Mesh!.BoundingBox;
        var radius = Vector3.Max(Vector3.Abs(min), Vector3.Abs(max)).Length() * movementFactor * model.Node.WorldScale.Y;
        return (model.Node.Position - new Vector3(radius), model.Node.Position + new Vector3(radius));
    }
}

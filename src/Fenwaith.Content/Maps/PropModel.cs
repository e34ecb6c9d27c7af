namespace Fenwaith.Content;

/// <summary>The triangles of a prop, built and shaded once for all places where it stands.</summary>
/// <param name="Simple">The prop with fewer triangles, for long distances. It may be the detailed version itself.</param>
internal sealed record PropModel(List<Vertex> Detailed, List<Vertex> Simple)
{
    public bool HasSimpleVersion => Simple != Detailed;

    public static Dictionary<string, PropModel> BuildModels(IEnumerable<PlacedProp> placedProps)
    {
        Prop[] props = [.. placedProps.Select(static placedProp => placedProp.Prop).DistinctBy(static prop => prop.Name)];
        var models = new PropModel[props.Length];
        Workers.RunParallel(props.Length, i => models[i] = BuildModel(props[i]));
        return props.Zip(models).ToDictionary(static pair => pair.First.Name, static pair => pair.Second);
    }

    private static PropModel BuildModel(Prop prop)
    {
        var detailed = new MeshBuilder();
        prop.Build(detailed);
        AddAmbientOcclusion(detailed);
        if (!prop.IsLarge) return new(detailed.Vertices, detailed.Vertices);

        var simple = new MeshBuilder { IsDetailed = false };
        prop.Build(simple);
        if (simple.Vertices.Count == detailed.Vertices.Count) return new(detailed.Vertices, detailed.Vertices);
        AddAmbientOcclusion(simple);
        return new(detailed.Vertices, simple.Vertices);

        void AddAmbientOcclusion(MeshBuilder mesh) => AmbientOcclusion.Bake(mesh.Vertices, prop.ShadeRange, hasGround: true);
    }
}

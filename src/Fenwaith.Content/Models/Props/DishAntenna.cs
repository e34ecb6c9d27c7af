namespace Fenwaith.Content;

/// <summary>A dish antenna on a post. They are separate props, so that vehicles can drive below the dish.</summary>
internal static class DishAntenna
{
    /// <summary>Height in metres of the dish above the foot of its post.</summary>
    private const float DishHeight = 4.8f;

    public static void AddDish(MeshBuilder mesh)
    {
        var axis = Vector3.Normalize(new(-0.3f, 0.7f, -0.7f));
        var position = new Vector3(0, DishHeight, 0);
        mesh.UsePaint(StationColors.White).AddLathe(position, axis, sideCount: 10,
            new Ring(0, 0), new(0, 0.5f), new(0.5f, 2.2f), // the back
            new(1.4f, 3.4f, StationColors.White.Shade(0.8f)), new(0.7f, 2), new(0.35f, 0)); // the inner side
        mesh.UsePaint(StationColors.Orange).AddLathe(position, axis, sideCount: 4, new Ring(0, 0.12f), new(2.6f, 0.12f)); // receiver
    }

    public static void AddPost(MeshBuilder mesh) =>
        mesh.UsePaint(PropColors.Steel).AddLathe(default, Vector3.UnitY, sideCount: 6, new Ring(-0.6f, 0.9f), new(DishHeight, 0.4f));
}

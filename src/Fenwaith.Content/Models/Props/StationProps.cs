/*
 * Adds a landing pad, a beacon and a two-part dish antenna to the caller's mesh, mostly as lathes,
 * whose rings pair a distance along an axis with a radius. Pad, beacon and dish post begin below y
 * = 0, so their sides reach into the ground. AddDish and AddDishPost must be placed at the same
 * spot to form one antenna, and they meet at DishHeight.
 */
namespace Fenwaith.Content;

/// <summary>Pads, lamps and antennas of the station in the ice. Each stands on the origin.</summary>
internal static class StationProps
{
    private const float DishHeight = 4.8f;

    public static void AddLandingPad(MeshBuilder mesh)
    {
        // Each smaller disc ends 0.02 higher than the one before, so that their tops never share a
        // plane. Orange shows only between the radii 9.6 and 10.6.
        AddDisc(PropColors.Steel.Shade(1.1f), radius: 13, height: 0.14f);
        AddDisc(StationColors.Orange, radius: 10.6f, height: 0.16f);
        AddDisc(PropColors.Steel.Shade(1.16f), radius: 9.6f, height: 0.18f);
        // the letter H
        const float strokeX = 2.4f, strokeWidth = 1.2f, strokeHeight = 0.2f;
        mesh.UseFlatPaint(StationColors.White);
        foreach (var x in new[] { -strokeX, strokeX }) mesh.AddBox(new(x, strokeHeight / 2, 0), new(strokeWidth, strokeHeight, 7.6f));
        // The bar ends at x = ±1.9 and the strokes begin at ±1.8, so they overlap without a gap.
        mesh.AddBox(new(0, strokeHeight / 2, 0), new(3.8f, strokeHeight, strokeWidth));

        void AddDisc(Color color, float radius, float height) =>
            mesh.UseFlatPaint(color)
                .AddLathe(default, Vector3.UnitY, sideCount: 16, new Ring(Distance: -0.6f, Radius: radius), new(height, radius));
    }

    public static void AddBeacon(MeshBuilder mesh)
    {
        const float postHeight = 2.2f;
        mesh.UsePaint(PropColors.Steel).AddLathe(default, Vector3.UnitY, sideCount: 5, new Ring(-0.4f, 0.3f), new(postHeight, 0.2f));
        mesh.UseGlow(0xFFB04A, glow: 0.9f).AddLathe(new(0, postHeight, 0), Vector3.UnitY, sideCount: 5,
            new Ring(0, 0.34f), new(0.7f, 0.34f), new(0.9f, 0));
    }

    /// <summary>Adds a dish antenna. Its post is a separate prop, so that vehicles can drive below the dish.</summary>
    public static void AddDish(MeshBuilder mesh)
    {
        var axis = Vector3.Normalize(new(-0.3f, 0.7f, -0.7f));
        var position = new Vector3(0, DishHeight, 0);
        // The rings run up the back to the rim at 1.4, then return along the inside to 0.35, which
        // leaves the dish that thick at its middle. The tilted rim comes down to about 3.2 m above
        // the ground.
        mesh.UsePaint(StationColors.White).AddLathe(position, axis, sideCount: 10,
            new Ring(0, 0), new(0, 0.5f), new(0.5f, 2.2f), // the back
            new(1.4f, 3.4f, StationColors.White.Shade(0.8f)), new(0.7f, 2), new(0.35f, 0)); // the inner side
        mesh.UsePaint(StationColors.Orange).AddLathe(position, axis, sideCount: 4, new Ring(0, 0.12f), new(2.6f, 0.12f)); // receiver
    }

    public static void AddDishPost(MeshBuilder mesh) =>
        mesh.UsePaint(PropColors.Steel).AddLathe(default, Vector3.UnitY, sideCount: 6, new Ring(-0.6f, 0.9f), new(DishHeight, 0.4f));
}

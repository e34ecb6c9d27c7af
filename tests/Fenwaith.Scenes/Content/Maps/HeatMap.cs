using System.IO;
using Fenwaith.Content;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>Draws a map that glows where many events happened.</summary>
internal static class HeatMap
{
    private const int Pixels = 128;
    private const float SpreadMetres = 7, Size = 850;

    /// <summary>Draws one map for each kind of event, side by side.</summary>
    /// <returns>The path of the image file.</returns>
    public static string Save(MapDesign land, params ReadOnlySpan<IReadOnlyList<Vector2>> kinds)
    {
        var window = new RaylibPlatform { WindowSize = (1280, 440), HasNoFrameLimit = true };
        using var game = GameHost.Start(new GameOptions { Platform = window, Content = [typeof(MapDesign).Assembly] });
        var screen = new Node("Screen") { new ScreenLayer() };
        for (var i = 0; i < kinds.Length; i++)
        {
            var mapNode = Show(land, kinds[i]);
            mapNode.LocalPosition = new((i - (kinds.Length - 1) / 2f) * (Size + 20), 0, 0);
            screen.Add(mapNode);
        }
        Scenes.Root.Add(screen);
        game.Advance(0.1);
        var file = Path.Combine(Path.GetTempPath(), $"fights-{land.GetType().Name}.png");
        File.WriteAllBytes(file, Screen.TakeScreenshot());
        return file;
    }

    public static Node Show(MapDesign land, IReadOnlyList<Vector2> places) => new("Map")
    {
        new Node("Land", size: new(Size, Size)) { new Image { Picture = land.Minimap } },
        new Node("Heat", size: new(Size, Size)) { new Image { Picture = DrawHeat(places) } },
    };

    /// <summary>
    /// Returns the fraction of the map's area that contains the given fraction of all events. The smaller it is, the more the events are
    /// concentrated in a few places.
    /// </summary>
    public static float ShareOfLand(IReadOnlyList<Vector2> places, float part)
    {
        const int side = 16;
        var counts = new int[side * side];
        foreach (var place in places)
            counts[(int)(place.Y / Ground.Size * side) * side + (int)(place.X / Ground.Size * side)]++;
        var left = places.Count * part;
        return counts.OrderDescending().TakeWhile(count => (left -= count) > -count).Count() / (float)counts.Length;
    }

    private static Picture DrawHeat(IReadOnlyList<Vector2> places)
    {
        var heat = new float[Pixels * Pixels];
        var bytes = new byte[Pixels * Pixels * 4];
        const float metres = Ground.Size / Pixels;
        for (var i = 0; i < heat.Length; i++)
        {
            var at = new Vector2((i % Pixels + 0.5f) * metres, Ground.Size - (i / Pixels + 0.5f) * metres);
            const float variance = SpreadMetres * SpreadMetres;
            heat[i] = places.Sum(place => MathF.Exp(-Vector2.DistanceSquared(place, at) / (2 * variance)));
        }
        var most = heat.Max();
        for (var i = 0; i < heat.Length; i++)
        {
            var share = MathF.Sqrt(heat[i] / MathF.Max(most, 1)); // the square root keeps places with few events visible
            bytes[i * 4] = 255;
            bytes[i * 4 + 1] = (byte)(255 * share * share);
            bytes[i * 4 + 3] = (byte)(230 * share);
        }
        return new Picture("heat", Pixels, Pixels, bytes);
    }
}

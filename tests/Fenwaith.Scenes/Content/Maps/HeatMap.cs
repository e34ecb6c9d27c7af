using System.IO;
using Fenwaith.Content;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>Draws a map that glows where many events happened.</summary>
internal static class HeatMap
{
    private const int ImageSize = 128;
    private const float BlurMetres = 7, MapSize = 850;

    /// <summary>Draws one map for each kind of event, side by side.</summary>
    /// <returns>The path of the image file.</returns>
    public static string SaveImage(MapDesign map, params ReadOnlySpan<IReadOnlyList<Vector2>> positionsByKind)
    {
        var window = new RaylibPlatform { WindowSize = (1280, 440), IsUnattended = true };
        using var game = GameHost.Start(new GameOptions { Platform = window, Assemblies = [typeof(MapDesign).Assembly] });
        var screen = new Node("Screen") { new ScreenLayer() };
        for (var i = 0; i < positionsByKind.Length; i++)
        {
            var mapNode = BuildMap(map, positionsByKind[i]);
            mapNode.LocalPosition = new((i - (positionsByKind.Length - 1) / 2f) * (MapSize + 20), 0, 0);
            screen.Add(mapNode);
        }
        Scenes.Root.Add(screen);
        game.Advance(0.1);
        var file = Path.Combine(Path.GetTempPath(), $"fights-{map.GetType().Name}.png");
        File.WriteAllBytes(file, Screen.TakeScreenshot());
        return file;
    }

    public static Node BuildMap(MapDesign map, IReadOnlyList<Vector2> positions) => new("Map")
    {
        new Node("Land", size: new(MapSize, MapSize)) { new Image { Picture = map.MinimapImage } },
        new Node("Heat", size: new(MapSize, MapSize)) { new Image { Picture = DrawHeat(positions) } },
    };

    /// <summary>
    /// Returns the fraction of the map's area that contains the given fraction of all events. The smaller it is, the more the events are
    /// concentrated in a few places.
    /// </summary>
    public static float GetAreaFraction(IReadOnlyList<Vector2> positions, float eventFraction)
    {
        const int cellsPerSide = 16;
        var counts = new int[cellsPerSide * cellsPerSide];
        foreach (var position in positions)
            counts[(int)(position.Y / Ground.Size * cellsPerSide) * cellsPerSide + (int)(position.X / Ground.Size * cellsPerSide)]++;
        var remaining = positions.Count * eventFraction;
        return counts.OrderDescending().TakeWhile(count => (remaining -= count) > -count).Count() / (float)counts.Length;
    }

    private static Picture DrawHeat(IReadOnlyList<Vector2> positions)
    {
        var heatValues = new float[ImageSize * ImageSize];
        var bytes = new byte[ImageSize * ImageSize * 4];
        const float metresPerPixel = Ground.Size / ImageSize;
        for (var i = 0; i < heatValues.Length; i++)
        {
            var pixelPosition = new Vector2((i % ImageSize + 0.5f) * metresPerPixel, Ground.Size - (i / ImageSize + 0.5f) * metresPerPixel);
            const float variance = BlurMetres * BlurMetres;
            heatValues[i] = positions.Sum(position => MathF.Exp(-Vector2.DistanceSquared(position, pixelPosition) / (2 * variance)));
        }
        var maxHeat = heatValues.Max();
        for (var i = 0; i < heatValues.Length; i++)
        {
            var strength = MathF.Sqrt(heatValues[i] / MathF.Max(maxHeat, 1)); // the square root keeps places with few events visible
            bytes[i * 4] = 255;
            bytes[i * 4 + 1] = (byte)(255 * strength * strength);
            bytes[i * 4 + 3] = (byte)(230 * strength);
        }
        return new Picture("heat", ImageSize, ImageSize, bytes);
    }
}

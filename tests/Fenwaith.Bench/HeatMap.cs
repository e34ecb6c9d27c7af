using System.IO;
using Fenwaith.Content;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>A picture of a map that glows where much happens.</summary>
internal static class HeatMap
{
    private const int Pixels = 128;
    private const float SpreadMetres = 7;

    /// <summary>One map beside the other for each kind of places.</summary>
    /// <returns>The picture's file.</returns>
    public static string Save(Land land, params ReadOnlySpan<IReadOnlyList<Vector2>> kinds)
    {
        using var game = GameHost.Start(new GameOptions { Platform = new RaylibPlatform { WindowSize = (1280, 440), IsHurried = true }, Content = [typeof(Land).Assembly] });
        var screen = new Node("Screen") { new ScreenLayer() };
        for (var i = 0; i < kinds.Length; i++)
        {
            const float size = 850, apart = 870;
            var (at, area) = (new Vector3((i - (kinds.Length - 1) / 2f) * apart, 0, 0), new Vector2(size, size));
            screen.Add(new Node("Map", at, size: area) { new Image { Picture = land.FromAbove } });
            screen.Add(new Node("Heat", at, size: area) { new Image { Picture = Glow(kinds[i]) } });
        }
        Scenes.Root.Add(screen);
        game.Advance(0.1);
        var file = Path.Combine(Path.GetTempPath(), $"fights-{land.GetType().Name}.png");
        File.WriteAllBytes(file, Screen.Photo());
        return file;
    }

    private static Picture Glow(IReadOnlyList<Vector2> places)
    {
        var (heat, bytes) = (new float[Pixels * Pixels], new byte[Pixels * Pixels * 4]);
        const float metres = Ground.Size / Pixels;
        for (var i = 0; i < heat.Length; i++)
        {
            var at = new Vector2((i % Pixels + 0.5f) * metres, Ground.Size - (i / Pixels + 0.5f) * metres);
            heat[i] = places.Sum(place => MathF.Exp(-Vector2.DistanceSquared(place, at) / (2 * SpreadMetres * SpreadMetres)));
        }
        var most = heat.Max();
        for (var i = 0; i < heat.Length; i++)
        {
            var share = MathF.Sqrt(heat[i] / MathF.Max(most, 1)); // few shots are seen too
            (bytes[i * 4], bytes[i * 4 + 1], bytes[i * 4 + 2], bytes[i * 4 + 3]) = (255, (byte)(255 * share * share), 0, (byte)(230 * share));
        }
        return new Picture("heat", Pixels, Pixels, bytes);
    }
}

using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Shows a button for each sound of the game, with its waveform.</summary>
public sealed class SoundBoardScene : VisualScene
{
    private const int Columns = 4, Width = 360, Height = 130;

    public override Node Build()
    {
        var speaker = new Speaker();
        var backdrop = new Node("Backdrop") { new RoundBox { Radius = 0, Color = 0x232C40, Bottom = 0x141B29 } }.Fill();
        var screen = new Node("Screen") { new ScreenLayer(), backdrop };
        var place = 0;
        foreach (var path in SoundPaths())
        {
            var sound = Library.Find<Sound>(path)!;
            var at = new Vector3((place % Columns - 1.5f) * (Width + 20), 360 - place / Columns * (Height + 12), 0);
            var name = Frames.Text(sound.Name, Theme.Small, side: -1, weight: FontWeight.SemiBold);
            var seconds = Frames.Text($"{sound.Seconds:0.0} s", Theme.Tiny, Theme.Soft, side: 1);
            screen.Add(new Node(path, at: at, size: new(Width, Height))
            {
                Frames.Panel(),
                new Button { Clicked = () => speaker.PlayOnce(sound) },
                new Node("Wave", at: new(0, -14, 0), size: new(Width - 24, 76)) { new Image { Picture = Wave(sound) } },
                new Node("Name", at: new(0, 48, 0), size: new(Width - 30, 24)) { name },
                new Node("Seconds", at: new(0, 48, 0), size: new(Width - 30, 24)) { seconds },
            });
            place++;
        }
        return new Node("Board") { speaker, screen };
    }

    private static IEnumerable<string> SoundPaths() =>
        from type in typeof(BattleSounds).Assembly.GetTypes()
        from method in type.GetMethods((System.Reflection.BindingFlags)(-1))
        where method.IsStatic && method.ReturnType == typeof(Sound) && method.GetParameters().Length == 0
        from ResourceAttribute resource in method.GetCustomAttributes(typeof(ResourceAttribute), inherit: false)
        select resource.Path;

    private static Picture Wave(Sound sound)
    {
        const int width = 336, height = 76;
        byte[] color = [0x5F, 0xD9, 0xA4, 255];
        var pixels = new byte[width * height * 4];
        for (var x = 0; x < width; x++)
        {
            var part = sound.Samples.AsSpan(x * sound.Samples.Length / width, Math.Max(1, sound.Samples.Length / width));
            var (low, high) = (0f, 0f);
            foreach (var sample in part) (low, high) = (MathF.Min(low, sample), MathF.Max(high, sample));
            for (var y = (int)((1 - high) / 2 * (height - 1)); y <= (1 - low) / 2 * (height - 1); y++)
                color.CopyTo(pixels, (y * width + x) * 4);
        }
        return new Picture(sound.Name, width, height, pixels);
    }
}

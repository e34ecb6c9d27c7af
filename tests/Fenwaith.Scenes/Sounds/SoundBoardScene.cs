using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Shows a button for each sound of the game, with its waveform.</summary>
public sealed class SoundBoardScene : VisualScene
{
    private const int Columns = 4, Width = 360, Height = 130;

    public override Node Build()
    {
        var speaker = new Speaker();
        var backdrop = new Node("Backdrop") { new RoundedPanel { Radius = 0, Color = 0x232C40, BottomColor = 0x141B29 } }.Fill();
        var screen = new Node("Screen") { new ScreenLayer(), backdrop };
        var index = 0;
        foreach (var path in GetSoundPaths())
        {
            var sound = Library.Find<Sound>(path)!;
            var position = new Vector3((index % Columns - 1.5f) * (Width + 20), 360 - index / Columns * (Height + 12), 0);
            var nameLabel = Labels.CreateLabel(sound.Name, Theme.SmallFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold);
            var durationLabel = Labels.CreateLabel($"{sound.Seconds:0.0} s", Theme.TinyFontSize, Theme.MutedText, alignment: Alignment.End);
            screen.Add(new Node(path, position: position, size: new(Width, Height))
            {
                Frames.CreatePanel(),
                new Button { Clicked = () => speaker.PlayOnce(sound) },
                new Node("Wave", position: new(0, -14, 0), size: new(Width - 24, 76)) { new Image { Picture = DrawWaveform(sound) } },
                new Node("Name", position: new(0, 48, 0), size: new(Width - 30, 24)) { nameLabel },
                new Node("Seconds", position: new(0, 48, 0), size: new(Width - 30, 24)) { durationLabel },
            });
            index++;
        }
        return new Node("Board") { speaker, screen };
    }

    private static IEnumerable<string> GetSoundPaths() =>
        from type in typeof(BattleSounds).Assembly.GetTypes()
        from method in type.GetMethods((System.Reflection.BindingFlags)(-1))
        where method.IsStatic && method.ReturnType == typeof(Sound) && method.GetParameters().Length == 0
        from ResourceAttribute resource in method.GetCustomAttributes(typeof(ResourceAttribute), inherit: false)
        select resource.Path;

    private static Picture DrawWaveform(Sound sound)
    {
        const int width = 336, height = 76;
        byte[] color = [0x5F, 0xD9, 0xA4, 255];
        var pixels = new byte[width * height * 4];
        for (var x = 0; x < width; x++)
        {
            var samples = sound.Samples.AsSpan(x * sound.Samples.Length / width, Math.Max(1, sound.Samples.Length / width));
            var (min, max) = (0f, 0f);
            foreach (var sample in samples) (min, max) = (MathF.Min(min, sample), MathF.Max(max, sample));
            for (var y = (int)((1 - max) / 2 * (height - 1)); y <= (1 - min) / 2 * (height - 1); y++)
                color.CopyTo(pixels, (y * width + x) * 4);
        }
        return new Picture(sound.Name, width, height, pixels);
    }
}

using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class SpeakerTests
{
    private static readonly Sound _oneSecondTone = new("tone", 100, new float[100]);

    private static Speaker AddSpeaker(Speaker speaker)
    {
        Scenes.Root.Add(new Node("Speaker") { speaker });
        return speaker;
    }

    [Fact]
    public void Playback_position_follows_the_clock()
    {
        using var game = GameHost.Start();
        var speaker = AddSpeaker(new Speaker { Sound = _oneSecondTone, AutoPlay = true });
        Clock.Scale = 0; // sounds continue while the game is paused
        game.Advance(0.6);
        Assert.True(speaker.IsPlaying);
        Assert.Equal(0.6f, speaker.PositionSeconds, tolerance: 0.01f);
        speaker.PlayOnce(_oneSecondTone);
        game.Advance(0.6);
        Assert.True(speaker.IsPlaying); // the sound from PlayOnce is still playing
        Assert.Equal(0, speaker.PositionSeconds);
        game.Advance(0.5);
        Assert.False(speaker.IsPlaying);

        speaker.Loops = true;
        speaker.Pitch = 2;
        speaker.Play();
        game.Advance(0.7);
        Assert.Equal(0.4f, speaker.PositionSeconds, tolerance: 0.01f);
        speaker.Node.IsOn = false;
        speaker.Play();
        speaker.PlayOnce(_oneSecondTone);
        Assert.False(speaker.IsPlaying);
        speaker.Node.IsOn = true;
        Assert.True(speaker.IsPlaying);
    }

    [Fact]
    public void Loop_is_equally_loud_at_its_start_and_end()
    {
        var samples = new SoundBuilder(1.25f).AddTone(static _ => 40, static _ => 1).ToLoop("hum").Samples;
        Assert.Equal(GetLoudness(samples[..5512]), GetLoudness(samples[^5512..]), tolerance: 0.03f);
    }

    private static float GetLoudness(float[] samples) => MathF.Sqrt(samples.Average(static sample => sample * sample));

    [Fact]
    public void Every_sound_has_a_valid_volume_and_no_jumps()
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(BattleSounds).Assembly] });
        var paths = Library.Paths.Where(static path => path.StartsWith("SOUNDS/", StringComparison.Ordinal)).ToArray();
        var sounds = paths.Select(Library.Find<Sound>).ToArray();
        Assert.NotEmpty(sounds);
        Assert.All(sounds, static sound =>
        {
            var samples = sound!.Samples;
            Assert.All(samples, static sample => Assert.InRange(sample, -0.95f, 0.95f));
            Assert.InRange(GetLoudness(samples), 0.01f, 0.5f); // neither silence nor constant noise
            Assert.InRange(MathF.Abs(samples.Average()), 0, 0.05f);
            Assert.InRange(MathF.Abs(samples[^1] - samples[0]), 0, 0.15f); // no jump where the loop restarts
        });
    }
}

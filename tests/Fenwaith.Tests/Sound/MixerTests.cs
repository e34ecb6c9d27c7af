namespace Fenwaith.Tests;

public sealed class MixerTests
{
    private readonly Mixer _mixer = new();
    private readonly List<float> _samples = []; // samples of the left and right channels alternate

    private static Sound CreateTone(float seconds = 1)
    {
        return new("tone", Mixer.SampleRate, [.. Enumerable.Range(0, (int)(seconds * Mixer.SampleRate)).Select(GetToneSample)]);

        static float GetToneSample(int i) => 0.9f * MathF.Sin(i * MathF.Tau * 200 / Mixer.SampleRate);
    }

    private static Speaker AddSpeaker(Speaker speaker, Vector3 position = default)
    {
        Scenes.Root.Add(new Node("Speaker", position: position) { speaker });
        return speaker;
    }

    /// <summary>Runs the game and records the sound that the mixer produces.</summary>
    private void RecordSound(GameHost game, double seconds)
    {
        var buffer = new float[Mixer.SampleRate / 60 * 2];
        for (var frame = 0; frame < seconds * 60; frame++)
        {
            game.Advance(1 / 60.0);
            _mixer.Update(Sounds.Speakers);
            _mixer.Mix(buffer);
            _samples.AddRange(buffer);
        }
    }

    private float GetLoudness(int channel) =>
        MathF.Sqrt(_samples.Where((_, i) => i % 2 == channel).Average(static sample => sample * sample));

    /// <summary>Returns the largest difference between two successive samples of a channel. It grows with the pitch of a tone.</summary>
    private float GetMaxSampleStep() =>
        _samples.Skip(2).Zip(_samples, static (nextSample, previousSample) => MathF.Abs(nextSample - previousSample)).Max();

    [Fact]
    public void Many_simultaneous_sounds_neither_clip_nor_click()
    {
        using var game = GameHost.Start();
        var speakers = Enumerable.Range(0, 60).Select(_ => AddSpeaker(new Speaker { Sound = CreateTone(), Loops = true })).ToArray();
        speakers[0].Play();
        RecordSound(game, 0.2);
        speakers[0].Volume = 0.3f;
        RecordSound(game, 0.2);
        speakers[0].PlayOnce(CreateTone(0.1f));
        RecordSound(game, 0.2);
        foreach (var speaker in speakers) speaker.Play();
        RecordSound(game, 0.3);
        Assert.InRange(_samples.Max(), 0.75f, 0.801f);
        Assert.InRange(_samples.Min(), -0.801f, -0.75f);
        foreach (var speaker in speakers) speaker.Stop();
        RecordSound(game, 0.4);
        Assert.Equal(0, _samples[^1]);
        // Successive samples of the tone differ by up to 0.027. When many sounds start together, the difference is up to three times as
        // large. An audible click would be a far larger jump.
        Assert.InRange(GetMaxSampleStep(), 0.02f, 0.12f);
    }

    [Fact]
    public void Engine_pitch_changes_gradually()
    {
        using var game = GameHost.Start();
        var engineSpeaker = AddSpeaker(new Speaker { Sound = CreateTone(), Loops = true, AutoPlay = true });
        var idlePitch = MeasurePitch(0.3);
        engineSpeaker.Pitch = 2;
        Assert.InRange(MeasurePitch(1 / 60.0), idlePitch * 1.02f, idlePitch * 1.4f);
        RecordSound(game, 0.5);
        Assert.Equal(idlePitch * 2, MeasurePitch(0.1), tolerance: 0.001f);

        float MeasurePitch(double seconds)
        {
            _samples.Clear();
            RecordSound(game, seconds);
            return GetMaxSampleStep();
        }
    }

    [Fact]
    public void Start_of_a_sound_is_not_cut_off()
    {
        using var game = GameHost.Start();
        var crackSamples = new float[4000];
        crackSamples[40] = 0.8f;
        AddSpeaker(new Speaker()).PlayOnce(new Sound("crack", Mixer.SampleRate, crackSamples));
        RecordSound(game, 0.1);
        Assert.Equal(0.8f, _samples.Max(), tolerance: 0.01f);
    }

    [Theory]
    [InlineData(10, 1.5f)]
    [InlineData(-10, 1 / 1.5f)]
    public void Sound_is_louder_on_its_side_and_silent_far_away(float x, float loudnessRatio)
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(new Node("Camera") { new Camera { IsMain = true } });
        var speaker = AddSpeaker(new Speaker { Sound = CreateTone(), Loops = true, Reach = 50, AutoPlay = true }, new(x, 0, 0));
        RecordSound(game, 0.2);
        Assert.True(loudnessRatio > 1 ? GetLoudness(1) > GetLoudness(0) * loudnessRatio : GetLoudness(1) < GetLoudness(0) * loudnessRatio);
        speaker.Node.Position *= 6;
        RecordSound(game, 0.3);
        Assert.Equal(0, _samples[^1]);
    }

    [Fact]
    public void Music_gets_quieter_during_speech_and_stays_stereo()
    {
        using var game = GameHost.Start();
        var music = new Sound("music", 100, [0.8f, 0.4f, 0.8f, 0.4f, 0.8f, 0.4f], channels: 2);
        AddSpeaker(new Speaker { Sound = music, Loops = true, AutoPlay = true, VolumeDuringSpeech = 0.5f });
        var speechSpeaker = AddSpeaker(new Speaker { PlaysSpeech = true });
        RecordSound(game, 0.3);
        Assert.Equal([0.8f, 0.4f], _samples[^2..], AreNearlyEqual);
        speechSpeaker.PlayOnce(new Sound("hush", 100, new float[50]));
        RecordSound(game, 0.4);
        Assert.Equal([0.4f, 0.2f], _samples[^2..], AreNearlyEqual);
        RecordSound(game, 0.8);
        Assert.Equal([0.8f, 0.4f], _samples[^2..], AreNearlyEqual);

        static bool AreNearlyEqual(float a, float b) => MathF.Abs(a - b) < 0.01f;
    }

    [Fact]
    public void Button_click_is_heard_even_if_the_scene_changes()
    {
        using var game = GameHost.Start();
        Button.ClickSound = CreateTone(0.1f);
        Scenes.Define("next", static () => new Node("Next"));
        var playButton = new Button { Key = Key.Enter, Clicked = static () => Scenes.Load("next") };
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), new Node("Play", size: new(90, 90)) { playButton } });
        game.Advance(1.1); // new widgets ignore input for a moment
        game.Press(Key.Enter);
        game.Advance(0.2, frameSeconds: 0.2); // a single frame that lasts longer than the click sound
        RecordSound(game, 0.1);
        Assert.Equal("next", Scenes.Name);
        Assert.True(GetLoudness(0) > 0.5f);
    }

    [Theory]
    [InlineData(-3, 1, 0)]
    [InlineData(float.NaN, 1, 0)]
    [InlineData(1, float.NaN, 0)]
    [InlineData(1, float.PositiveInfinity, 0)]
    [InlineData(1e9f, 1, 0)]
    [InlineData(1, 1, -5)]
    [InlineData(1, 1, 1e9f)]
    [InlineData(1, 1, float.NaN)]
    public void Invalid_sound_values_do_not_affect_other_sounds(float pitch, float volume, float positionSeconds)
    {
        using var game = GameHost.Start();
        AddSpeaker(new Speaker { Sound = new Sound("empty", Mixer.SampleRate, []), Loops = true }).Play();
        var speaker = AddSpeaker(new Speaker { Sound = CreateTone(0.1f), Loops = true });
        speaker.Play();
        speaker.Pitch = pitch;
        speaker.Volume = volume;
        speaker.PositionSeconds = positionSeconds;
        RecordSound(game, 0.2);
        speaker.Stop();
        AddSpeaker(new Speaker { Sound = CreateTone(), AutoPlay = true });
        _samples.Clear();
        RecordSound(game, 0.2);
        Assert.True(GetLoudness(0) > 0.3f);
    }
}

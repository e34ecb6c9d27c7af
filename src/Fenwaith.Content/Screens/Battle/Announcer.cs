namespace Fenwaith.Content;

/// <summary>The announcer, with the recordings, on-screen messages and signals for all events of a battle.</summary>
public static class Announcer
{
    private const string GoodSignal = "SOUNDS/SignalGood", BadSignal = "SOUNDS/SignalBad", Note = "SOUNDS/SignalNote";

    /// <param name="Clips">Number of recordings of the line. Their wording differs.</param>
    /// <param name="Signal">Sound that is played instead of the line if the announcer has spoken the line too recently.</param>
    private sealed record Line(
        Phrase? Words = null, int Clips = 1, Urgency Urgency = Urgency.Usual, float SecondsBetween = 0, string? Signal = null);

    private static readonly Line _usual = new(), _decisive = new(Urgency: Urgency.Decisive);

    private static Line GetLine(Announcement what) => what switch
    {
        Announcement.Welcome => new(Clips: 2),
        Announcement.CommCenter => new(SecondsBetween: 300), // players often open the chat page several times in a row
        Announcement.LetsGo => _decisive, // also played as a sample when the player selects a voice
        Announcement.Start => new(Words.BattleBegins, Clips: 2),
        // the message board already names the destroyed enemy
        Announcement.KilledEnemy => new(Clips: 2, SecondsBetween: 4, Signal: GoodSignal),
        Announcement.EnemySightedLoaded => new(Words.EnemyInSight, Clips: 2, SecondsBetween: 4, Signal: Note),
        Announcement.WeAreHitLoaded => new(Clips: 2, SecondsBetween: 10, Signal: BadSignal),
        Announcement.VehicleScoreIs70Loaded => new(Words.Outnumbered),
        // the warnings about low armour are played only once per battle
        Announcement.hpLeft50 => new(Words.ArmourAt.With(60), Urgency: Urgency.Warning),
        Announcement.hpLeft30 => new(Words.ArmourAt.With(30), Urgency: Urgency.Warning),
        Announcement.Victory or Announcement.Defeat => new(Clips: 2, Urgency: Urgency.Decisive),
        Announcement.VictoryVoiceWithFlag or Announcement.DefeatVoiceWithFlag => _decisive,
        Announcement.EnemyFlagStolen or Announcement.FriendlyFlagStolen => _decisive,
        Announcement.EnemyFlagCaptured or Announcement.FriendFlagCaptured => _decisive,
        Announcement.FlagReturned or Announcement.MoveFlagFromVehicleToVehicle => _decisive,
        // Attackers who have been driven off a base often come back soon, so the announcement isn't repeated for a while.
        Announcement.OurBaseStolenStart or Announcement.EnemyBaseStolenStart => new(Urgency: Urgency.Decisive, SecondsBetween: 15),
        _ => _usual,
    };

    /// <summary>Returns the signals that are played even if the announcer is speaking or switched off.</summary>
    private static IReadOnlyList<string> GetSignals(Announcement what) => what switch
    {
        Announcement.hpLeft50 or Announcement.hpLeft30 or Announcement.FriendlyFlagStolen => [BadSignal],
        Announcement.OurBaseStolenStart or Announcement.Defeat or Announcement.DefeatVoiceWithFlag => [BadSignal],
        Announcement.EnemyFlagStolen or Announcement.EnemyBaseStolenStart => [GoodSignal],
        Announcement.Victory or Announcement.VictoryVoiceWithFlag => [GoodSignal],
        Announcement.FlagReturned => [Note],
        _ => [],
    };

    public static Node Build()
    {
        var voice = new Speaker { PlaysSpeech = true };
        var signals = new Speaker { Volume = 0.6f };
        var controller = new AudioController { AudioLists = [.. OptionsList.Voices.Select(List)] };
        return new("AudioManager") { voice, signals, controller };

        AudioList List(string name) => new()
        {
            LanguageIndicator = name,
            MainSource = voice,
            SignalSource = signals,
            BoardTextColor = "F4F7FBFF",
            Groups = Enum.GetValues<Announcement>()
                .ToDictionary(static what => what, what => Group(name, what)),
        };
    }

    private static AudioGroup Group(string voice, Announcement what)
    {
        var line = GetLine(what);
        var clips = Enumerable.Range(1, line.Clips).Select(clip => clip == 1 ? $"{what}" : $"{what}{clip}");
        return new()
        {
            Samples = [.. clips.Select(clip => Recordings.GetLinePath(voice, clip))],
            BoardText = line.Words,
            Urgency = line.Urgency,
            SecondsBetween = line.SecondsBetween,
            Signal = line.Signal,
            Without_VOICE_OPTIONS = GetSignals(what),
        };
    }

    [Resource(GoodSignal)] internal static Sound Success() => Notes(660, 990);
    [Resource(BadSignal)] internal static Sound Trouble() => Notes(440, 330);
    [Resource(Note)] internal static Sound News() => Notes(740);

    private static Sound Notes(params float[] heights)
    {
        const float each = 0.13f, tail = 0.35f;
        var sound = new SoundBuilder(heights.Length * each + tail, seed: 30);
        for (var i = 0; i < heights.Length; i++)
        {
            var (height, from) = (heights[i], i * each);
            sound.Tone(_ => height, time => Strength(time - from), shape: 0.1f);
        }
        return sound.Echo(0.09f, 0.18f).ToSound("signal", peak: 0.3f);

        static float Strength(float time) => time < 0 ? 0 : 0.5f * MathF.Min(time * 120, 1) * MathF.Exp(-time * 7);
    }
}

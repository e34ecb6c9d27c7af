namespace Fenwaith.Content;

/// <summary>The announcer, with the recordings, on-screen messages and signals for all events of a battle.</summary>
public static class Announcer
{
    private const string GoodSignalPath = "SOUNDS/SignalGood", BadSignalPath = "SOUNDS/SignalBad", NeutralSignalPath = "SOUNDS/SignalNote";

    /// <param name="ClipCount">Number of recordings of the line. Their wording differs.</param>
    /// <param name="Signal">Sound that is played instead of the line if the announcer has spoken the line too recently.</param>
    private sealed record AnnouncerLine(
        Phrase? Text = null, int ClipCount = 1, Urgency Urgency = Urgency.Usual, float MinIntervalSeconds = 0, string? Signal = null);

    private static readonly AnnouncerLine _defaultLine = new(), _decisiveLine = new(Urgency: Urgency.Critical);

    private static AnnouncerLine GetLine(Announcement announcement) => announcement switch
    {
        Announcement.Welcome => new(ClipCount: 2),
        // the minimum interval is long, because players often open the chat page several times in a row
        Announcement.CommCenter => new(MinIntervalSeconds: 300),
        Announcement.LetsGo => _decisiveLine, // also played as a sample when the player selects a voice
        Announcement.Start => new(UiText.BattleBegins, ClipCount: 2),
        // there is no text, because the message board already names the destroyed enemy
        Announcement.KilledEnemy => new(ClipCount: 2, MinIntervalSeconds: 4, Signal: GoodSignalPath),
        Announcement.EnemySightedLoaded => new(UiText.EnemyInSight, ClipCount: 2, MinIntervalSeconds: 4, Signal: NeutralSignalPath),
        Announcement.WeAreHitLoaded => new(ClipCount: 2, MinIntervalSeconds: 10, Signal: BadSignalPath),
        Announcement.VehicleScoreIs70Loaded => new(UiText.Outnumbered),
        // the warnings about low armour are played only once per battle
        Announcement.hpLeft50 => new(UiText.RemainingArmour.Format(60), Urgency: Urgency.Warning),
        Announcement.hpLeft30 => new(UiText.RemainingArmour.Format(30), Urgency: Urgency.Warning),
        Announcement.Victory or Announcement.Defeat => new(ClipCount: 2, Urgency: Urgency.Critical),
        Announcement.VictoryVoiceWithFlag or Announcement.DefeatVoiceWithFlag => _decisiveLine,
        Announcement.EnemyFlagStolen or Announcement.FriendlyFlagStolen => _decisiveLine,
        Announcement.EnemyFlagCaptured or Announcement.FriendFlagCaptured => _decisiveLine,
        Announcement.FlagReturned or Announcement.MoveFlagFromVehicleToVehicle => _decisiveLine,
        // Attackers who have been driven off a base often come back soon, so the announcement isn't repeated for a while.
        Announcement.OurBaseStolenStart or Announcement.EnemyBaseStolenStart => new(Urgency: Urgency.Critical, MinIntervalSeconds: 15),
        _ => _defaultLine,
    };

    /// <summary>Returns the signals that are played even if the announcer is speaking or switched off.</summary>
    private static IReadOnlyList<string> GetSignals(Announcement announcement) => announcement switch
    {
        Announcement.hpLeft50 or Announcement.hpLeft30 or Announcement.FriendlyFlagStolen => [BadSignalPath],
        Announcement.OurBaseStolenStart or Announcement.Defeat or Announcement.DefeatVoiceWithFlag => [BadSignalPath],
        Announcement.EnemyFlagStolen or Announcement.EnemyBaseStolenStart => [GoodSignalPath],
        Announcement.Victory or Announcement.VictoryVoiceWithFlag => [GoodSignalPath],
        Announcement.FlagReturned => [NeutralSignalPath],
        _ => [],
    };

    public static Node Build()
    {
        var voiceSpeaker = new Speaker { PlaysSpeech = true };
        var signalSpeaker = new Speaker { Volume = 0.6f };
        var controller = new AudioController { AudioLists = [.. OptionsList.Voices.Select(CreateList)] };
        return new("AudioManager") { voiceSpeaker, signalSpeaker, controller };

        AudioList CreateList(string language) => new()
        {
            LanguageIndicator = language,
            MainSource = voiceSpeaker,
            SignalSpeaker = signalSpeaker,
            BoardTextColor = "F4F7FBFF",
            Groups = Enum.GetValues<Announcement>()
                .ToDictionary(static announcement => announcement, announcement => CreateGroup(language, announcement)),
        };
    }

    private static AudioGroup CreateGroup(string language, Announcement announcement)
    {
        var line = GetLine(announcement);
        var clips = Enumerable.Range(1, line.ClipCount).Select(clipName => clipName == 1 ? $"{announcement}" : $"{announcement}{clipName}");
        return new()
        {
            Samples = [.. clips.Select(clipName => Recordings.GetLinePath(language, clipName))],
            BoardText = line.Text,
            Urgency = line.Urgency,
            MinIntervalSeconds = line.MinIntervalSeconds,
            SignalSound = line.Signal,
            Without_VOICE_OPTIONS = GetSignals(announcement),
        };
    }

    [Resource(GoodSignalPath)] internal static Sound CreateGoodSignal() => CreateSignal(660, 990);
    [Resource(BadSignalPath)] internal static Sound CreateBadSignal() => CreateSignal(440, 330);
    [Resource(NeutralSignalPath)] internal static Sound CreateNeutralSignal() => CreateSignal(740);

    private static Sound CreateSignal(params float[] frequencies)
    {
        const float noteSeconds = 0.13f, tailSeconds = 0.35f;
        var sound = new SoundBuilder(frequencies.Length * noteSeconds + tailSeconds, seed: 30);
        for (var i = 0; i < frequencies.Length; i++)
        {
            var (frequency, startTime) = (frequencies[i], i * noteSeconds);
            sound.AddTone(_ => frequency, time => GetVolume(time - startTime), waveform: 0.1f);
        }
        return sound.AddEcho(0.09f, 0.18f).ToSound("signal", peak: 0.3f);

        static float GetVolume(float time) => time < 0 ? 0 : 0.5f * MathF.Min(time * 120, 1) * MathF.Exp(-time * 7);
    }
}

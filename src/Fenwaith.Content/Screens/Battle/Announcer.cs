namespace Fenwaith.Content;

/// <summary>The announcer, with the recordings, on-screen messages and signals for all events of a battle.</summary>
public static class Announcer
{
    /// <param name="ClipCount">Number of recordings of the line. Their wording differs.</param>
    /// <param name="RepeatSignal">Sound that is played instead of the line if the announcer has spoken the line too recently.</param>
    /// <param name="Signal">Sound that is played even if the announcer is speaking or switched off.</param>
    private sealed record AnnouncerLine(
        Phrase? Text = null, int ClipCount = 1, Urgency Urgency = Urgency.Usual, float MinIntervalSeconds = 0,
        string? RepeatSignal = null, string? Signal = null);

    private static AnnouncerLine GetLine(Announcement announcement) => announcement switch
    {
        Announcement.Welcome => new(ClipCount: 2),
        // the minimum interval is long, because players often open the chat page several times in a row
        Announcement.CommCenter => new(MinIntervalSeconds: 300),
        Announcement.LetsGo => new(Urgency: Urgency.Critical), // also played as a sample when the player selects a voice

        Announcement.Start => new(UiText.BattleBegins, ClipCount: 2),
        // there is no text, because the message board already names the destroyed enemy
        Announcement.KilledEnemy => new(ClipCount: 2, MinIntervalSeconds: 4, RepeatSignal: Signals.Good),
        Announcement.EnemySightedLoaded => new(UiText.EnemyInSight, ClipCount: 2, MinIntervalSeconds: 4, RepeatSignal: Signals.Neutral),
        Announcement.WeAreHitLoaded => new(ClipCount: 2, MinIntervalSeconds: 10, RepeatSignal: Signals.Bad),
        Announcement.VehicleScoreIs70Loaded => new(UiText.Outnumbered),
        // the warnings about low armour are played only once per battle
        Announcement.hpLeft50 => new(UiText.RemainingArmour.Format(60), Urgency: Urgency.Warning, Signal: Signals.Bad),
        Announcement.hpLeft30 => new(UiText.RemainingArmour.Format(30), Urgency: Urgency.Warning, Signal: Signals.Bad),

        Announcement.Victory => new(ClipCount: 2, Urgency: Urgency.Critical, Signal: Signals.Good),
        Announcement.Defeat => new(ClipCount: 2, Urgency: Urgency.Critical, Signal: Signals.Bad),
        Announcement.VictoryVoiceWithFlag => new(Urgency: Urgency.Critical, Signal: Signals.Good),
        Announcement.DefeatVoiceWithFlag => new(Urgency: Urgency.Critical, Signal: Signals.Bad),

        Announcement.EnemyFlagStolen => new(Urgency: Urgency.Critical, Signal: Signals.Good),
        Announcement.FriendlyFlagStolen => new(Urgency: Urgency.Critical, Signal: Signals.Bad),
        Announcement.FlagReturned => new(Urgency: Urgency.Critical, Signal: Signals.Neutral),
        Announcement.MoveFlagFromVehicleToVehicle => new(Urgency: Urgency.Critical),
        Announcement.EnemyFlagCaptured or Announcement.FriendFlagCaptured => new(Urgency: Urgency.Critical),
        // Attackers who have been driven off a base often come back soon, so the announcement isn't repeated for a while.
        Announcement.OurBaseStolenStart => new(Urgency: Urgency.Critical, MinIntervalSeconds: 15, Signal: Signals.Bad),
        Announcement.EnemyBaseStolenStart => new(Urgency: Urgency.Critical, MinIntervalSeconds: 15, Signal: Signals.Good),
        _ => new(), // a single recording without a text
    };

    /// <param name="board">Shows the texts of the announcements during a battle.</param>
    public static Node Build(ChatBoardManager? board = null)
    {
        var voiceSpeaker = new Speaker { PlaysSpeech = true };
        var signalSpeaker = new Speaker { Volume = 0.6f };
        var controller = new AudioController { AudioLists = [.. AudioController.Voices.Select(CreateList)] };
        return new("AudioManager") { voiceSpeaker, signalSpeaker, controller };

        AudioList CreateList(string language) => new()
        {
            Voice = language,
            VoiceSpeaker = voiceSpeaker,
            SignalSpeaker = signalSpeaker,
            Board = board,
            BoardTextColor = "F4F7FBFF",
            Groups = Enum.GetValues<Announcement>()
                .ToDictionary(static announcement => announcement, announcement => CreateGroup(language, announcement)),
        };
    }

    private static AudioGroup CreateGroup(string language, Announcement announcement)
    {
        var line = GetLine(announcement);
        var clipNames = Enumerable.Range(1, line.ClipCount).Select(number => number == 1 ? $"{announcement}" : $"{announcement}{number}");
        return new()
        {
            Samples = [.. clipNames.Select(clipName => Recordings.GetLinePath(language, clipName))],
            BoardText = line.Text,
            Urgency = line.Urgency,
            MinIntervalSeconds = line.MinIntervalSeconds,
            SignalSound = line.RepeatSignal,
            Signals = line.Signal == null ? [] : [line.Signal],
        };
    }
}

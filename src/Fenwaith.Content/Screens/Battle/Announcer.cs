namespace Fenwaith.Content;

/// <summary>Creates the announcer, who comments on battles and menus, with recordings and texts.</summary>
public static class Announcer
{
    /// <summary>What the announcer says about an event.</summary>
    /// <param name="Text">Text that appears on the message board of a battle.</param>
    /// <param name="RecordingCount">Number of recordings of the line. Their wording differs.</param>
    /// <param name="RepeatSignal">Sound that is played instead of the line if the announcer has spoken the line too recently.</param>
    /// <param name="Signal">Sound that is played even if the announcer is speaking or switched off.</param>
    private sealed record AnnouncerLine(
        Phrase? Text = null, int RecordingCount = 1, Urgency Urgency = Urgency.Usual, float MinIntervalSeconds = 0,
        string? RepeatSignal = null, string? Signal = null);

    private static AnnouncerLine GetLine(Announcement announcement) => announcement switch
    {
        // In the menu
        Announcement.Welcome => new(RecordingCount: 2),
        // the minimum interval is long, because players often open the chat page several times in a row
        Announcement.CommCenter => new(MinIntervalSeconds: 300),
        Announcement.LetsGo => new(Urgency: Urgency.Critical), // also played as a sample when the player selects a voice

        // During a battle
        Announcement.Start => new(UiText.BattleBegins, RecordingCount: 2),
        // there is no text, because the message board already names the destroyed enemy
        Announcement.KilledEnemy => new(RecordingCount: 2, MinIntervalSeconds: 4, RepeatSignal: Signals.Good),
        Announcement.EnemySightedLoaded => new(UiText.EnemyInSight, RecordingCount: 2, MinIntervalSeconds: 4, RepeatSignal: Signals.Neutral),
        Announcement.WeAreHitLoaded => new(RecordingCount: 2, MinIntervalSeconds: 10, RepeatSignal: Signals.Bad),
        Announcement.VehicleScoreIs70Loaded => new(UiText.Outnumbered),
        // The warnings about low armour are played only once per battle. The first one comes at 60 %, in spite of its name.
        Announcement.hpLeft50 => new(UiText.RemainingArmour.Format(60), Urgency: Urgency.Warning, Signal: Signals.Bad),
        Announcement.hpLeft30 => new(UiText.RemainingArmour.Format(30), Urgency: Urgency.Warning, Signal: Signals.Bad),

        // At the end of a battle
        Announcement.Victory => new(RecordingCount: 2, Urgency: Urgency.Critical, Signal: Signals.Good),
        Announcement.Defeat => new(RecordingCount: 2, Urgency: Urgency.Critical, Signal: Signals.Bad),
        Announcement.VictoryVoiceWithFlag => new(Urgency: Urgency.Critical, Signal: Signals.Good),
        Announcement.DefeatVoiceWithFlag => new(Urgency: Urgency.Critical, Signal: Signals.Bad),

        // Flags and bases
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
        var controller = new AudioController { AudioLists = [.. AudioController.Voices.Select(CreateVoice)] };
        return new("AudioManager") { voiceSpeaker, signalSpeaker, controller };

        AnnouncerVoice CreateVoice(string name) => new()
        {
            Voice = name,
            VoiceSpeaker = voiceSpeaker,
            SignalSpeaker = signalSpeaker,
            Board = board,
            BoardTextColor = "F4F7FBFF",
            Groups = Enum.GetValues<Announcement>()
                .ToDictionary(static announcement => announcement, announcement => CreateSounds(name, announcement)),
        };
    }

    private static AnnouncementSounds CreateSounds(string voice, Announcement announcement)
    {
        var line = GetLine(announcement);
        var fileNames = Enumerable.Range(1, line.RecordingCount).Select(number => number == 1 ? $"{announcement}" : $"{announcement}{number}");
        return new AudioGroup
        {
            Recordings = [.. fileNames.Select(fileName => Recordings.GetLinePath(voice, fileName))],
            BoardText = line.Text,
            Urgency = line.Urgency,
            MinIntervalSeconds = line.MinIntervalSeconds,
            RepeatSignal = line.RepeatSignal,
            Signals = line.Signal == null ? [] : [line.Signal],
        };
    }
}

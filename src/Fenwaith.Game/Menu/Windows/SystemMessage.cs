namespace Fenwaith.Game;

/// <summary>The subject of a message, which determines its icon and colour.</summary>
public enum MessageTopic { Info, Good, Problem, Question, Person, Mail, Waiting, Gift, Premium, Weapon, Controller, Clan, Money }

public sealed record MessageFieldSettings(Phrase Name, int MaxLength, bool IsMasked = false);

/// <summary>A message in the main menu, with up to two buttons and two text fields.</summary>
/// <param name="YesLabel">Label of the highlighted button, for the more likely answer.</param>
/// <param name="SecondField">Only used together with the first field.</param>
/// <param name="RunsActionOnNo">Whether the No button does more than refuse. The Escape key then only closes the message.</param>
public sealed record SystemMessage(
    MessageTopic Topic, Phrase Title, Phrase Text,
    Phrase? YesLabel = null, Phrase? NoLabel = null,
    MessageFieldSettings? FirstField = null, MessageFieldSettings? SecondField = null,
    bool RunsActionOnNo = false, bool ClosesAutomatically = false);

namespace Fenwaith.Game;

/// <summary>What a message is about, which determines its icon and colour.</summary>
public enum MessageTone { Info, Good, Problem, Question, Person, Mail, Waiting, Gift, Premium, Weapon, Controller, Clan, Money }

/// <summary>A text field of a message, with its label.</summary>
public sealed record MessageEntry(Phrase Name, int MaxLength, bool IsMasked = false);

/// <summary>A message in the menu, with the answers that the player can give.</summary>
/// <param name="Yes">Label of the filled button, which is the likely answer.</param>
/// <param name="No">Label of the other button.</param>
/// <param name="Second">A second text field; only used together with the first.</param>
/// <param name="IsNoAnAnswer">Whether both buttons do something. Escape then only closes the message.</param>
/// <param name="IsShort">Whether the message closes by itself after some seconds.</param>
public sealed record SystemMessage(
    MessageTone Tone, Phrase Title, Phrase Text,
    Phrase? Yes = null, Phrase? No = null,
    MessageEntry? Entry = null, MessageEntry? Second = null,
    bool IsNoAnAnswer = false, bool IsShort = false);

namespace Fenwaith.Game;

/// <summary>What a message is about, which decides its sign and colour.</summary>
public enum MessageTone { Info, Good, Problem, Question, Person, Mail, Waiting, Gift, Premium, Weapon, Controller, Clan, Money }

/// <summary>A field in which the player writes, with its name above.</summary>
public sealed record MessageEntry(Phrase Name, int MaxLength, bool IsMasked = false);

/// <summary>A message of the menu: what it says, and what the player can answer.</summary>
/// <param name="Yes">The likely answer, on the filled button.</param>
/// <param name="No">The other one.</param>
/// <param name="Second">A second field, which is never there alone.</param>
/// <param name="IsNoAnAnswer">Both buttons do something, so Escape does neither.</param>
/// <param name="IsShort">Goes by itself after some seconds.</param>
public sealed record SystemMessage(
    MessageTone Tone, Phrase Title, Phrase Text,
    Phrase? Yes = null, Phrase? No = null,
    MessageEntry? Entry = null, MessageEntry? Second = null,
    bool IsNoAnAnswer = false, bool IsShort = false);

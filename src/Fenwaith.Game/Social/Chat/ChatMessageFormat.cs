namespace Fenwaith.Game;

/// <summary>Formats chat messages as rich text. Text from players is shown literally: colour tags in it have no effect.</summary>
internal static class ChatMessageFormat
{
    private const string NeutralColor = "#ffcb4d", GoodColor = "#5fd9a4", BadColor = "#ff5f52", OpaqueAlpha = "ff";
    private const double ConfirmationTimeoutSeconds = 2;

    // Colour values for the letters and digits of a player's name, as two hexadecimal digits each. All of them are bright enough to be
    // readable on a dark background.
    private const string ShadedCharacters = "abcdefghijklmnopqrstuvwxyz0123456789";
    private const string Shades = "8083878a8e9195989b9fa3a7aaadb1b4b7bbbec2c5c8cccfd2d6d9dce0e3e6eaedf0f4ff";

    /// <summary>Returns the message as rich text for a label, with a line break at the end.</summary>
    public static string Format(ChatMessage message)
    {
        var login = RichText.Escape(message.Login);
        var content = RichText.Escape(message.Content);
        if (login == "") return $"<color={GetToneColor(message.Tone)}>{content}</color>\n";
        if (message.IsSystemMessage) return $"<color=yellow>{login} : {content}</color>\n";
        return $"<color={GetNameColor(message.Login)}>{login}</color> : {content}{GetSendStatus(message)}\n";
    }

    private static string GetToneColor(NoticeTone tone) => tone switch
    {
        NoticeTone.Good => GoodColor,
        NoticeTone.Bad => BadColor,
        _ => NeutralColor,
    };

    /// <summary>Returns a remark if the server hasn't confirmed the message in time.</summary>
    private static string GetSendStatus(ChatMessage message)
    {
        var isLost = message.IsUnconfirmed && Clock.Now - message.ReceivedTime > ConfirmationTimeoutSeconds;
        return isLost ? $" <color={BadColor}>({UiText.MessageNotSent})</color>" : "";
    }

    /// <summary>Returns the colour for a player's name. All clients calculate the same one, so players recognise each other.</summary>
    public static string GetNameColor(string login)
    {
        var name = login == "" ? " " : login.ToLowerInvariant();
        return "#" + GetShade(name[0]) + GetShade(name[name.Length / 2]) + GetShade(name[^1]) + OpaqueAlpha;
    }

    private static string GetShade(char character)
    {
        var index = ShadedCharacters.IndexOf(character);
        // Other alphabets get different shades too. Otherwise, all Russian names would be the same dark grey.
        if (index < 0 && char.IsLetter(character)) index = character % ShadedCharacters.Length;
        return Shades.Substring(2 * Math.Max(0, index), 2);
    }
}

using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class NoticeTextTests
{
    /// <summary>
    /// The game's own notices are sent in English, and translated by the receiving game. Texts typed by players aren't translated, even if
    /// they look like a notice. In one of the cases, hunter12 is Mira's former name.
    /// </summary>
    [Theory]
    [InlineData(NoteCodes.PlatoonInvitation, "User Mira invited you to platoon chat", "Mira зовёт вас во взвод.")]
    [InlineData(NoteCodes.ClanRequest, "Player hunter12 wants to join the Clan", "Mira просится в ваш клан.")]
    [InlineData(NoteCodes.ClanReply, "Clan Iron Wolves did not accept your request to join", "Клан Iron Wolves вам отказал.")]
    [InlineData(NoteCodes.ClanReply, "Clan Iron Wolves accepted your request to join", "Клан Iron Wolves принял вас.")]
    [InlineData(NoteCodes.ClanLeft, "Your Brigade has been disbanded", "Ваш клан распущен.")]
    [InlineData(NoteCodes.WarDeclaration, "Clan Iron Wolves declared war on you and the battle is scheduled for#&*&#someday", "Клан Iron Wolves объявил вам войну. Начало боя: someday")]
    [InlineData(NoteCodes.Private, "Your Brigade has been disbanded", "Your Brigade has been disbanded")]
    public void Game_notices_are_shown_in_the_players_language(string code, string message, string expected)
    {
        using var game = GameHost.Start();
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        Assert.Equal(expected, new NotificationMessage("Mira", "", code, message, "1").Text);
    }
}

using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class TextTests
{
    [Theory]
    [InlineData("", 1234567, "1\u00A0234\u00A0567.-", "12.3", "151")]
    [InlineData("ru-RU", 5, "5.-", "12,3", "151")]
    [InlineData("tr-TR", -5, "0.-", "12,3", "151")]
    [InlineData("fa-IR", 4000, "4\u00A0000.-", "12\u066B3", "151")]
    public void Numbers_are_formatted_for_the_players_language(
        string language, int coins, string moneyText, string smallNumberText, string largeNumberText)
    {
        using var game = SystemLanguages.StartGame(language);
        Assert.Equal((moneyText, smallNumberText, largeNumberText),
            (NumberFormatter.FormatPrice(coins), StringUtils.ToUpgrade(12.34f), StringUtils.ToUpgrade(150.6f)));
    }

    [Theory]
    [InlineData("1.02:05:07", "1d 2 : 05 : 07")]
    [InlineData("1.00:00:00.4", "1d 0 : 00 : 01")]
    [InlineData("0.00:04:08.1", "04 : 09")]
    public void Countdown_shows_days_and_hours_only_if_needed(string remainingTime, string expectedText)
    {
        using var game = TestGame.StartGame();
        Assert.Equal(expectedText,
            DateTimeFormatter.FormatCountdown(TimeSpan.Parse(remainingTime, System.Globalization.CultureInfo.InvariantCulture)));
    }

    [Theory, ClassData(typeof(SystemLanguages))]
    [ExpectsErrors("StringToInt s: x")]
    public void Stored_texts_do_not_depend_on_the_language(string language)
    {
        using var game = SystemLanguages.StartGame(language);
        var time = new DateTime(2017, 3, 5, 7, 4, 59);
        Assert.Equal(("05.03.2017", "07:04"), (ConvertUtils.ToStringDate(time), ConvertUtils.ToStringTime(time)));
        Assert.Equal(new DateTime(2016, 12, 31, 23, 59, 0), ConvertUtils.StrDateAndTimeToDateTime("31.12.2016", "23:59"));
        Assert.Equal(2000, ConvertUtils.StrDateAndTimeToDateTime("2016-12-31", "23:59").Year);
        Assert.Equal("01:15", DateTimeFormatter.ConvertTimeToMMSS(75.9f));
        Assert.Equal("100:00", DateTimeFormatter.ConvertTimeToMMSS(6000));
        Assert.Equal("Ii7", StringUtils.FirstCharToUpper("ii7"));
        Assert.Equal("-1,2", StringUtils.JoinByComma([-1, 2]));
        Assert.Equal([5, 0, 7, 0], StringUtils.ToIntArrayByComma("5,x,7", 4));
    }

    [Theory]
    [InlineData(" 42 ", 42)]
    [InlineData("-7", -7)]
    [InlineData("4.2", 0)]
    [InlineData("1,000", 0)]
    [InlineData("2147483648", 0)]
    [InlineData(null, 0)]
    [ExpectsErrors("StringToInt")]
    public void Invalid_numbers_are_read_as_zero(string? text, int number) =>
        Assert.Equal(number, ConvertUtils.StringToInt(text));

    [Theory]
    [InlineData(0.29f, 29)]
    [InlineData(-1.239f, -123)]
    [InlineData(400f, 32767)]
    [InlineData(-400f, -32768)]
    public void Sent_numbers_are_truncated_to_two_decimals(float number, short expectedNumber) =>
        Assert.Equal(expectedNumber, ConvertUtils.FloatToInt16Dec2(number));

    [Theory]
    [InlineData(0, "")]
    [InlineData(49, "XLIX")]
    [InlineData(1994, "MCMXCIV")]
    [InlineData(3999, "MMMCMXCIX")]
    public void Tiers_are_shown_as_Roman_numerals(int tier, string romanNumeral) => Assert.Equal(romanNumeral, RomanNumerals.Format(tier));

    [Theory]
    [InlineData("Hunter[AB1]", "Hunter", true)]
    [InlineData("[ABC]", "", true)]
    [InlineData("Hunter[ABCD]", "Hunter[ABCD]", false)]
    [InlineData("Hunter [ABC]", "Hunter [ABC]", false)]
    [InlineData("Hunter", "Hunter", false)]
    public void Clan_tag_is_recognised_at_the_end_of_a_name(string nick, string nameWithoutTag, bool hasClanTag) =>
        Assert.Equal((nameWithoutTag, hasClanTag), (StringUtils.RemoveClanTagFromNick(nick), RegexUtils.IsClanNick(nick)));

    [Theory]
    [InlineData("anna.berg@Mail.example.com", true)]
    [InlineData("a@b.cd", true)]
    [InlineData("a..b@c.de", false)]
    [InlineData("a.@c.de", false)]
    [InlineData("a@c", false)]
    [InlineData("a@c.d", false)]
    [InlineData("\"a b\"@c.de", true)]
    [InlineData("\"a\",b@c.de,\"d\"@e.fg", false)] // contains three addresses
    // Must be rejected without slow backtracking.
    [InlineData("a@longlong.longlong.longlong.longlong.longlong.longlong.longlong.longlong.longlong.longlong.longlong.longlong!", false)]
    public void Email_addresses_are_validated(string address, bool isValid) => Assert.Equal(isValid, RegexUtils.IsValidEmail(address));

    [Theory]
    [InlineData("Привет, 2 танка?", true)]
    [InlineData("Ещё ёлка", true)]
    [InlineData("a:b", false)]
    [InlineData("a_b", false)]
    [InlineData("a-b! 100% ~@.", true)]
    [InlineData("Hi\nBo: me too", false)]
    [InlineData("Hi\n", false)]
    public void Chat_messages_are_validated(string message, bool isValid) => Assert.Equal(isValid, RegexUtils.IsValidChatMessage(message));

    [Theory]
    [InlineData("Bo1", true)]
    [InlineData("Bo1\n", false)]
    [InlineData("B\no", false)]
    [InlineData("Bo1\u2028", false)]
    [InlineData(" Bo", false)]
    public void Names_with_line_breaks_are_invalid(string name, bool isValid)
    {
        Assert.Equal(isValid, RegexUtils.IsValidNick(name));
        Assert.Equal(isValid, RegexUtils.IsValidCapitalNick(name));
        Assert.Equal(isValid, RegexUtils.IsValidClanTag(name));
        Assert.Equal(isValid, RegexUtils.IsValidPassword("word" + name));
        Assert.False(RegexUtils.IsClanNick("Hunter[ABC]\n"));
        Assert.False(RegexUtils.IsValidClanName("My\nclan"));
        Assert.False(RegexUtils.IsValidEmail("a@b.cd\n"));
    }

    [Fact]
    public void Random_passwords_are_unique_and_valid()
    {
        var passwords = Enumerable.Range(0, 200).Select(static _ => RandomText.CreatePassword(12)).ToHashSet();
        Assert.Equal(200, passwords.Count);
        Assert.All(passwords, static password => Assert.True(password.Length == 12 && RegexUtils.IsValidPassword(password)));
    }

    [Fact]
    public void Scrambled_ids_can_be_decoded()
    {
        var scrambledId = StringUtils.StringXorCrypt("player-1234567");
        Assert.Equal("player-1234567", CryptUtils.XorCrypt(CryptUtils.DecodeFromBase64(scrambledId), UserAccount.IdCryptKey));
    }

    [Theory]
    [InlineData(350, -30, 30, 350)]
    [InlineData(300, -30, 30, 330)]
    [InlineData(10, -30, 30, 10)]
    [InlineData(200, 90, 180, 180)]
    [InlineData(45, 60, 120, 60)]
    public void Angles_are_clamped_on_both_sides_of_zero(float angle, float min, float max, float expected) =>
        Assert.Equal(expected, Angles.Clamp(angle, min, max));

    [Theory]
    [InlineData(270, -90, 90)]
    [InlineData(180, 180, 180)]
    [InlineData(725, 5, 5)]
    [InlineData(360, 0, 0)]
    [InlineData(-190, 170, 170)]
    public void Angles_are_converted_to_the_range_from_minus_180_to_180(float angle, float signedAngle, float absoluteAngle) =>
        Assert.Equal((signedAngle, absoluteAngle), (Angles.ToSigned(angle), Angles.ToAbsolute(angle)));

    [Fact]
    public void Interpolation_snaps_to_a_near_target()
    {
        Assert.Equal(5.0005f, Smoothing.Lerp(5, 5.0005f, 0.1f));
        Assert.Equal(0, Smoothing.Lerp(0f, 10f, 0));
        Assert.Equal(10, Smoothing.Lerp(0f, 10f, 1.5f));
        Assert.Equal(2.5f, Smoothing.Lerp(0f, 10f, 0.25f));
        Assert.Equal(10, Smoothing.Lerp(9.6f, 10, 0.1f, 0.5f));
        Assert.Equal(15, MathUtils.Lerp(10, 20, 0.55f));
        Assert.Equal((0.2f, 0.8f, -100), (MathUtils.Round1(0.25f), MathUtils.Round1(0.75f), MathUtils.RoundToHundreds(-150)));
    }
}

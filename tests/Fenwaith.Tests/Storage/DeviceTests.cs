namespace Fenwaith.Tests;

public sealed class DeviceTests
{
    [Theory]
    [InlineData("de-AT", "German")]
    [InlineData("zh-TW", "ChineseTraditional")]
    [InlineData("zh-CN", "ChineseSimplified")]
    [InlineData("hr-HR", "SerboCroatian")]
    [InlineData("nb-NO", "Norwegian")]
    [InlineData("hi-IN", "Unknown")]
    [InlineData("", "Unknown")]
    public void A_language_has_one_English_word(string culture, string name) => Assert.Equal(name, Device.NameOf(new CultureInfo(culture)));
}

using System.Numerics;

namespace Game.Tests.App;

public sealed class WideMapTests
{
    [Fact]
    public void A_place_of_the_next_page_leads_to_that_page_before_it_opens()
    {
        using var town = new Town(new Vector2(2560, 1080));
        // The first page ends where the map does, so that more of the second one is in sight.
        town.Play("scene Main, expect Camera at 2.95 0, tap Grandma, wait 0.3, expect gone Plan/Sheet, expect Camera at 17.8 0, tap Grandma, expect visible Plan/Sheet/House");
        // A swipe that begins on such a place turns one page, not two.
        town.Play("tap Plan/Sheet/Sign, tap ToLeft, wait 0.3, press Grandma, wait 0.1, move screen 600 500, wait 0.2, release, wait 0.3, expect Camera at 17.8 0");
    }
}

/*
 * Puts the two components behind the gallery's download dialog into a minimal scene and clicks
 * through it without a server. ConfirmOverlay runs the action given to Show, here a counter, while
 * SceneDownloadConfirmationOverlay switches the button to playing once OnSceneDownload is called.
 * Dismissing and showing the dialog again must bring back the download.
 */
using Engine.Interface;
using Game.App.Screens;
using Game.Tests.App;
using Game.UserScenes;

namespace Game.Tests.UserScenes;

/// <summary>Tests the button that first downloads a scene from the gallery, and then opens it.</summary>
public sealed class GalleryOfferTests
{
    /// <summary>
    /// Both components name the same button, Get, so a single click reaches both, and they must
    /// agree on which one acts.
    /// </summary>
    private const string Offer = """
        {
          "#Stage": { "extends": "stage" },
          "#Interface": {
            "Canvas": {},
            "#Offer": {
              "Trellum.UI.Overlay": {
                "root": "#Sheet", "onDismiss": ["SceneDownloadConfirmationOverlay.OnDismissGallerySceneDownloadOverlay"]
              },
              "ConfirmOverlay": { "confirmButton": "#Get" },
              "SceneDownloadConfirmationOverlay": { "downloadButton": "#Get", "downloadText": "#Word", "downloadsCountText": "#Count" },
              "#Sheet": {
                "active": false,
                "#Get": { "extends": "button", "#Word": { "Label": { "text": "DOWNLOAD" } } },
                "#Count": { "Label": { "text": "" } }
              }
            }
          }
        }
        """;

    /// <summary>
    /// A plain number goes up by one after the download. A shortened one such as 1.2K can't be
    /// counted up and stays as it is.
    /// </summary>
    [Theory]
    [InlineData("41", "42")]
    [InlineData("1.2K", "1.2K")]
    public void The_download_button_plays_the_downloaded_scene_until_the_dialog_is_reopened(string before, string after)
    {
        using var game = new SmallGame(Offer);
        var dialog = game.Get<SceneDownloadConfirmationOverlay>();
        var question = game.Get<ConfirmOverlay>();
        var button = game.Get<Button>("Get");
        var downloads = 0;
        var openedScenes = new List<string>();
        dialog.isOnlineGalleryOverlay = true;
        dialog.onPlayClickedEvent += openedScenes.Add;
        // The dialog has to stay open after the first click, because the same button is used for
        // playing next.
        question.SetShouldNotDismissOverlay(true);
        question.Show(() => downloads++);
        dialog.downloadingSceneName = "Castle";
        dialog.SetDownloadCountText(before);
        button.Click();
        dialog.OnSceneDownload();
        Assert.Equal(("PLAY", after), (game.Get<Label>("Word").Text, game.Get<Label>("Count").Text));
        // Two quick clicks may open the scene only once and must not start another download.
        button.Click();
        button.Click();
        Assert.Equal((1, "Castle"), (downloads, Assert.Single(openedScenes)));

        question.DismissOverlay();
        question.Show(() => downloads++);
        Assert.Equal("DOWNLOAD", game.Get<Label>("Word").Text);
        // The counter goes from 1 to 2 while the list of opened scenes keeps its single entry.
        button.Click();
        Assert.Equal((2, 1), (downloads, openedScenes.Count));
        game.Run(2);
        Assert.Empty(game.Problems);
    }
}

using Quillmoor.Session.SigningIn;

namespace Quillmoor.Net;

// What follows a failed attempt: another one, a question to the player, or the callback.
partial class IO
{
    const string DatabaseLocked = "dblock";

    // One question serves all requests that fail at the same time.
    static readonly Dictionary<string, List<Action<int>>> _openQuestions = [];

    public static void HandleResponseError(
        string url, Dictionary<string, string?>? requestParams, Action<IOResponse>? callback, IOResponse ioResponse, string error)
    {
        var options = ioResponse.orgOptions;

        // a line for each attempt would push all else out of the log
        if (options.autoReconnectCount == 0 || options.autoReconnectCount == MAX_AUTO_RETRY - 1)
            Util.LogWarning($"{_WithoutQuery(url)} failed: {error}");
        ioResponse.json = null;
        if (error == DatabaseLocked) options.autoReconnectCount = -1; // the server is only busy: ask without limit
        MainSteps.Run(life => _Retry(SendAgain, callback, ioResponse, life));
        if (options.ApiPath != null) _TrackFailure(url, ioResponse, error);

        void SendAgain() => Request(_MoveToPresentServer(url, options), requestParams, callback, options);
    }

    /// <summary>The server may have come back at another address in the meantime, or was not there yet.</summary>
    static string _MoveToPresentServer(string url, IORequestOptions options)
    {
        if (options.ApiBase is not { } old || old == __Config.apiPath || !url.StartsWith(old + "/")) return url;
        options.ApiBase = __Config.apiPath;
        return __Config.apiPath + url[old.Length..];
    }

    static async Task _Retry(Action sendAgain, Action<IOResponse>? callback, IOResponse response, CancellationToken life)
    {
        var options = response.orgOptions;
        if (options.skipRetryOnError) return;
        if (!options.waitTillSuccess && options.autoReconnectCount >= MAX_AUTO_RETRY - 1)
        {
            IORequestRetryWindowCtrl.instance?.HideIfShown(response); // nothing is repeated any more
            if (options.showErr != 1)
            {
                _AskForPlayer(options);
                callback?.Invoke(response);
            }
            else if (options.retryTillSuccess) _AskToGoOn(sendAgain, response);
            else _AskToRetry(sendAgain, callback, response);
            return;
        }

        options.autoReconnectCount++;
        if (!options.waitTillSuccess && options.autoReconnectCount >= 2) IORequestRetryWindowCtrl.instance?.ShowMessage(options);
        if (options.waitTillSuccess && options.autoReconnectCount >= 2) _TellOnSplash(options.originalRequestURL ?? "");
        await GameClock.Main.Real.Wait(0.5 + Random.Shared.NextDouble() / 2, life);
        sendAgain();
    }

    /// <summary>
    /// The start waits for the game's server without limit, and the splash says so until the next step has its own title.
    /// </summary>
    static void _TellOnSplash(string url)
    {
        string[] servers = [__Config.apiPath, __Config.mediaPath, __Config.bootloaderPath];
        if (servers.Any(server => url.StartsWith(server + "/")))
            SplashScreenCtrl.instance?.SetTitle(Term("confirm/unable_to_reach_server"));
    }

    static void _AskToRetry(Action sendAgain, Action<IOResponse>? callback, IOResponse response) =>
        _Ask("confirm/retry_confirm", ["common/cancel", "confirm/yes_retry_text"], isClosable: true, button =>
        {
            if (button == 1)
            {
                response.orgOptions.autoReconnectCount = 0;
                sendAgain();
                return;
            }

            response.isCancelled = true;
            _AskForPlayer(response.orgOptions);
            if (response.orgOptions.callbackOnCancel) callback?.Invoke(response);
        });

    /// <summary>Only the answer may have been lost: the server has done what was asked, and the player's numbers are old.</summary>
    static void _AskForPlayer(IORequestOptions options)
    {
        if (options.signMode == IORequestOptions.SignMode.Signed) SocketController.instance?.AskForPlayer();
    }

    static void _AskToGoOn(Action sendAgain, IOResponse response)
    {
        string[] buttons = ["settings/logout_text", "confirm/reload_app", "confirm/retry_text"];
        _Ask("confirm/click_retry_connect", buttons, isClosable: false, button =>
        {
            switch (button)
            {
                case 1:
                    Util.ReloadApplication();
                    break;
                case 2:
                    response.orgOptions.autoReconnectCount = 0;
                    sendAgain();
                    break;
                default:
                    Login.instance.LogOut();
                    break;
            }
        });
    }

    /// <param name="message">Its term.</param>
    /// <param name="buttons">Their terms.</param>
    /// <param name="isClosable">Whether it can be left without an answer.</param>
    /// <param name="onAnswer">Gets the number of the button.</param>
    static void _Ask(string message, string[] buttons, bool isClosable, Action<int> onAnswer)
    {
        if (_openQuestions.TryGetValue(message, out var waiting))
        {
            waiting.Add(onAnswer);
            return;
        }

        waiting = _openQuestions[message] = [onAnswer];
        var text = LocalServer.LastWords is { Length: > 0 } reason ? RichText.Escape(reason) : Term(message);
        MainSteps.Run(async _ =>
        {
            string[] answers = [.. buttons.Select(term => Term(term))];
            var button = await UIController.Choose(Term("confirm/unable_to_reach_server"), text, answers, canClose: isClosable);
            _openQuestions.Remove(message);
            foreach (var answer in waiting) answer(button);
        });
    }

    static void _TrackFailure(string url, IOResponse response, string error) => Analytics.TrackCustom("api_request_fail_count",
        new()
        {
            ["api_path"] = response.orgOptions.ApiPath,
            ["url"] = _WithoutQuery(url),
            ["error"] = error,
            ["connection_type"] = Reachability.Current,
        },
        new()
        {
            ["time_lapsed"] = response.timeLapsed,
            ["request_params_length"] = GetRequestParamsLength(response.orgOptions.originalRequestParams),
        },
        includeLocalisaion: true, includeABTests: true);
}
